namespace Engine.Hosting;

/// <summary>Where the program keeps what it saves between runs: a folder of the user's own, unless the program or
/// <c>PEXA_DATA</c> names another.</summary>
public static class DataFolder
{
    static string? path;

    public static string Path
    {
        get => path ??= Environment.GetEnvironmentVariable("PEXA_DATA") is { Length: > 0 } given
            ? System.IO.Path.GetFullPath(given)
            : System.IO.Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "pexa");
        set => path = System.IO.Path.GetFullPath(value);
    }
}
