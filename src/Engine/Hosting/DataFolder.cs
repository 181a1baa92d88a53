namespace Engine.Hosting;

/// <summary>Where the program keeps what it saves between runs: a folder of the user's own, unless the program or
/// the product's <c>_DATA</c> variable names another.</summary>
public static class DataFolder
{
    const UnixFileMode OfOthers =
        UnixFileMode.GroupRead
        | UnixFileMode.GroupWrite
        | UnixFileMode.GroupExecute
        | UnixFileMode.OtherRead
        | UnixFileMode.OtherWrite
        | UnixFileMode.OtherExecute;

    static readonly AsyncLocal<string?> Own = new();
    static string? path;

    /// <summary>The folder in which a user's runs save unless told otherwise, whatever this one was told. It need not exist.</summary>
    public static string OfUser { get; } =
        System.IO.Path.GetFullPath(
            System.IO.Path.Combine(
                // Without this option the answer is empty where nothing was saved before.
                Environment.GetFolderPath(
                    Environment.SpecialFolder.LocalApplicationData,
                    Environment.SpecialFolderOption.DoNotVerify
                ),
                Product.Name.ToLowerInvariant()
            )
        );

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

    /// <summary>Another folder for the caller and the threads that it starts, until the result is disposed: several games can run in one
    /// process.</summary>
    public static IDisposable Use(string folder)
    {
        var before = Own.Value;
        Own.Value = System.IO.Path.GetFullPath(folder);
        return System.Reactive.Disposables.Disposable.Create(() => Own.Value = before);
    }

    /// <summary>Makes a folder for those who can't do without saving, or says what to do where that can't be.</summary>
    /// <param name="space">Bytes that must be free in it.</param>
    public static string Require(string name, int space = 1)
    {
        var folder = System.IO.Path.Combine(Path, name);
        try
        {
            KeepPrivate(Directory.CreateDirectory(Path));
            Directory.CreateDirectory(folder);
            using var probe = File.Create(
                System.IO.Path.Combine(folder, $".{Guid.NewGuid():N}"),
                bufferSize: 1,
                FileOptions.DeleteOnClose
            );
            probe.Write(new byte[space]);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new IOException(
                $"Nothing can be saved in {folder}. Make room there or make it writable, or name another folder with {Product.Variable("DATA")}. ({error.Message})",
                error
            );
        }
        return folder;
    }

    /// <summary>What is saved holds logins, so other users of the machine are kept out. A folder in which they may write is shared on
    /// purpose, as that for temporary files is, and stays as it is.</summary>
    static void KeepPrivate(DirectoryInfo folder)
    {
        if (OperatingSystem.IsWindows())
            return;
        var mode = folder.UnixFileMode;
        if ((mode & OfOthers) == 0 || mode.HasFlag(UnixFileMode.OtherWrite))
            return;
        try
        {
            folder.UnixFileMode = mode & ~OfOthers;
        }
        catch (UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Warning, $"{folder} belongs to another user, who can read what is saved there.");
        }
    }
}
