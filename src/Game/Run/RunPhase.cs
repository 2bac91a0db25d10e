namespace Pellwicks.Tovrin.Run;

/// <summary>Where a run stands. A pause is no phase: it holds a fight.</summary>
public enum RunPhase { HeroChoice, HeroIntro, Fight, RouteChoice, BlessingChoice, Transition, Lost, Won }
