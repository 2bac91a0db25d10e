namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>What became of a report that the player asked for.</summary>
public enum ManualReportResult { None, SaveFailed, SavedFolderRequested, SavedFolderRequestFailed, Saved }

public static class ManualReportRequest
{
    /// <summary>Saves first. Only a saved report opens its folder.</summary>
    public static ManualReportResult Execute(Func<bool> save, Action? requestFolder)
    {
        try
        {
            if (!save())
                return ManualReportResult.SaveFailed;
        }
        catch (Exception)
        {
            return ManualReportResult.SaveFailed;
        }

        if (requestFolder == null)
            return ManualReportResult.Saved;
        try
        {
            requestFolder();
            return ManualReportResult.SavedFolderRequested;
        }
        catch (Exception)
        {
            return ManualReportResult.SavedFolderRequestFailed;
        }
    }
}
