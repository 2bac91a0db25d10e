namespace Pellwicks.Tovrin.Settings;

/// <summary>Which colours are told apart by other means than red against green or blue against yellow.</summary>
public enum ColorVisionMode { Standard, RedGreenAssist, BlueYellowAssist }
