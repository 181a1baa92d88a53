namespace Kestro.WebRequest;

/// <summary>Address with access to the name of its file.</summary>
public sealed class KestroUri(string url) : Uri(url)
{
    /// <summary>File name without its extension.</summary>
    public string FileName => Path.GetFileNameWithoutExtension(OriginalString);
    public string FileFullName => Path.GetFileName(LocalPath);
    public string FileExtension => Path.GetExtension(LocalPath);

    public override string ToString() => $"QuorlUri [{OriginalString}]";
}
