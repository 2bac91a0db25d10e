namespace Pellwicks.Tovrin.Settings;

/// <summary>The languages of the interface, in the order of the catalog's columns.</summary>
public enum GameLanguage { Korean, English, Japanese, Spanish }
