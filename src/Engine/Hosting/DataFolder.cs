namespace Engine.Hosting;

/// <summary>The program can't read or write its own files. The message says what to do.</summary>
/// <param name="folder">The folder with these files.</param>
public sealed class LockedFolderException(string folder, Exception cause)
    : IOException(
        $"Nothing can be saved in {folder}. Make room there or make it writable, or name another folder with {Product.Variable("DATA")}. ({cause.Message})",
        cause
    )
{
    public string Folder => folder;
}

/// <summary>The folder for what the program saves between runs. It belongs to the user, unless the program or the
/// product's <c>_DATA</c> variable names another one.</summary>
public static class DataFolder
{
    const UnixFileMode PermissionsOfOthers =
        UnixFileMode.GroupRead
        | UnixFileMode.GroupWrite
        | UnixFileMode.GroupExecute
        | UnixFileMode.OtherRead
        | UnixFileMode.OtherWrite
        | UnixFileMode.OtherExecute;

    static readonly AsyncLocal<string?> Override = new();
    static string? path;

    /// <summary>The folder that is used unless another one is named. It may not exist. Tests set their own, so
    /// that they never touch the user's saves.</summary>
    public static string OfUser { get; set; } =
        System.IO.Path.GetFullPath(
            System.IO.Path.Combine(
                // Without this option the result is empty if the folder doesn't exist yet.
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
            Override.Value
            ?? (
                path ??= Environment.GetEnvironmentVariable(Product.Variable("DATA")) is { Length: > 0 } given
                    ? System.IO.Path.GetFullPath(given)
                    : OfUser
            );
        set => path = System.IO.Path.GetFullPath(value);
    }

    /// <summary>Uses another folder for the caller and the threads that it starts, until the result is disposed. So
    /// several games can run in a single process.</summary>
    public static IDisposable Use(string folder)
    {
        var before = Override.Value;
        Override.Value = System.IO.Path.GetFullPath(folder);
        return System.Reactive.Disposables.Disposable.Create(() => Override.Value = before);
    }

    /// <summary>Creates a folder for those who can't work without saving. If that is impossible, the exception says
    /// what to do.</summary>
    /// <param name="space">The number of bytes that must be free.</param>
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
            throw new LockedFolderException(folder, error);
        }
        return folder;
    }

    /// <summary>Keeps other users of the machine out, since saved files contain logins. If others may write in the
    /// folder, it is shared on purpose, like that for temporary files, and is left as it is.</summary>
    static void KeepPrivate(DirectoryInfo folder)
    {
        if (OperatingSystem.IsWindows())
            return;
        var mode = folder.UnixFileMode;
        if ((mode & PermissionsOfOthers) == 0 || mode.HasFlag(UnixFileMode.OtherWrite))
            return;
        try
        {
            folder.UnixFileMode = mode & ~PermissionsOfOthers;
        }
        catch (UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Warning, $"{folder} belongs to another user, who can read what is saved there.");
        }
    }
}
