namespace Pellwicks.Tovrin.Run;

public enum EncounterObjectiveType { None, SealRifts, AttuneMoonwell, DefendCore, TimedVault, HuntBoss }
