namespace Kestro.WebRequest;

/// <summary>An address, and the file that it names.</summary>
public sealed class KestroUri(string url) : Uri(url)
{
    /// <summary>Without its extension.</summary>
    public string FileName => Path.GetFileNameWithoutExtension(OriginalString);
    public string FileFullName => Path.GetFileName(LocalPath);
    public string FileExtension => Path.GetExtension(LocalPath);

    public override string ToString() => $"QuorlUri [{OriginalString}]";
}
