namespace Engine.Hosting;

/// <summary>Remembers for later runs when the program last ended by an unexpected error.</summary>
public static class LastCrash
{
    static string FilePath => Path.Combine(DataFolder.Path, "last-crash");

    public static DateTimeOffset? Time =>
        File.Exists(FilePath) ? new DateTimeOffset(File.GetLastWriteTimeUtc(FilePath)) : null;

    public static void Record()
    {
        try
        {
            SafeFile.Write(FilePath, "");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error, "The time of the crash can't be saved.");
        }
    }
}
