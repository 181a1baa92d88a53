namespace Engine.Hosting;

/// <summary>Where the program keeps what it saves between runs: a folder of the user's own, unless the program or
/// the product's <c>_DATA</c> variable names another.</summary>
public static class DataFolder
{
    static readonly AsyncLocal<string?> Own = new();
    static string? path;

    public static string Path
    {
        get =>
            Own.Value
            ?? (
                path ??= Environment.GetEnvironmentVariable(Product.Variable("DATA")) is { Length: > 0 } given
                    ? System.IO.Path.GetFullPath(given)
                    : OfUser
            );
        set => path = System.IO.Path.GetFullPath(value);
    }

    /// <summary>The user's own folder, whatever this program has been given.</summary>
    public static string OfUser { get; } =
        System.IO.Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData),
            Product.Name.ToLowerInvariant()
        );

    /// <summary>Another folder for the caller and the threads that he starts, until he disposes the result: several games can run in
    /// one process.</summary>
    public static IDisposable Use(string folder)
    {
        var before = Own.Value;
        Own.Value = System.IO.Path.GetFullPath(folder);
        return System.Reactive.Disposables.Disposable.Create(() => Own.Value = before);
    }

    /// <summary>Makes a folder for those who can't do without saving, or says what to do where that can't be.</summary>
    public static string Require(string name)
    {
        var folder = System.IO.Path.Combine(Path, name);
        try
        {
            Directory.CreateDirectory(folder);
            var probe = System.IO.Path.Combine(folder, $".{Guid.NewGuid():N}");
            File.Create(probe, 1, FileOptions.DeleteOnClose).Dispose();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new IOException(
                $"Nothing can be saved in {folder}: {error.Message} Make it writable, or name another folder with {Product.Variable("DATA")}.",
                error
            );
        }
        return folder;
    }
}
