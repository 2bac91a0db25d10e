namespace Pellwicks.Tovrin.Settings;

/// <summary>The assist for red-green or blue-yellow colour blindness.</summary>
public enum ColorVisionMode { Standard, RedGreenAssist, BlueYellowAssist }
