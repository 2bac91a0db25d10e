namespace Pellwicks.Tovrin.Settings;

/// <summary>Where the player's files lie.</summary>
public static class DevelopmentStorageScope
{
    public static string PersistentPath => App.Current.Files.Folder;
}
