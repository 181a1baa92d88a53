using System.Text;
using System.Text.RegularExpressions;
using System.Web;
using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Stands in for the service that collects players' logs. It keeps the latest archives in a folder.</summary>
public sealed partial class LogPages
{
    const int MaxArchives = 20;
    const int MaxNameLength = 180;

    readonly Lock _gate = new();

    public LogPages(OutsidePages pages, string folder)
    {
        Folder = folder;
        pages.Map("logs", Receive);
    }

    public string Folder { get; }

    /// <summary>Simulates a failure of the service.</summary>
    public bool IsDown { get; set; }

    /// <summary>Paths of the archives that were received, the oldest first.</summary>
    public string[] Archives =>
        Directory.Exists(Folder) ? [.. Directory.GetFiles(Folder, "*.zip").OrderBy(File.GetLastWriteTimeUtc)] : [];

    [GeneratedRegex("[^A-Za-z0-9_()-]")]
    private static partial Regex Unsafe { get; }

    static PageAnswer Answer(int status, string text) => new(Encoding.UTF8.GetBytes(text), "text/plain", status);

    PageAnswer Receive(PageRequest request)
    {
        if (IsDown)
            return Answer(503, "The log service is having a nap.");

        var form = HttpUtility.ParseQueryString(Encoding.UTF8.GetString(request.Body));
        var content = form["content"] ?? "";
        var bytes = new byte[content.Length];
        var isZip = Convert.TryFromBase64String(content, bytes, out var length) && bytes is [(byte)'P', (byte)'K', ..];
        if (request.Method != "POST" || !isZip || form["filename"] is not { Length: > 0 } requestedName)
            return Answer(400, "Post a filename and a zip archive in Base64.");

        var name = SafeName(requestedName);
        lock (_gate)
        {
            SafeFile.Write(Path.Combine(Folder, name), bytes[..length]);
            foreach (var old in Archives.SkipLast(MaxArchives))
                File.Delete(old);
        }
        return Answer(200, $"The stand-in has kept {name}");
    }

    /// <summary>Turns the name that the client has chosen into a safe file name, so that it can't lead to another
    /// folder.</summary>
    static string SafeName(string requestedName)
    {
        var name = Unsafe.Replace(
            requestedName.EndsWith(".zip", StringComparison.Ordinal) ? requestedName[..^4] : requestedName,
            "_"
        );
        return $"{name[..Math.Min(name.Length, MaxNameLength)]}.zip";
    }
}
