using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>Stands in for the content server. It offers the files of a folder as new content for the menus. The
/// catalogue for matches stays empty, because the match server would not have those files.</summary>
public sealed class DownloadPages
{
    public DownloadPages(OutsidePages pages, string folder)
    {
        Folder = folder;
        pages.Map("downloads", Serve);
    }

    /// <summary>The folder with the files to offer, laid out like the content folder. It doesn't have to
    /// exist.</summary>
    public string Folder { get; }

    /// <summary>Simulates a failure of the service.</summary>
    public bool IsDown { get; set; }

    /// <summary>Answers requests for catalogues and files. A file is requested by its hash, so no request can name a
    /// path outside the folder.</summary>
    PageAnswer Serve(PageRequest request)
    {
        if (IsDown)
            return new PageAnswer([], "text/plain", 503);
        var fileName = request.Rest[(request.Rest.LastIndexOf('/') + 1)..];
        if (fileName == "catalog.json")
            return Catalogue([]);
        if (fileName.StartsWith("catalog_", StringComparison.Ordinal))
            return Catalogue(Files());
        return Files().FirstOrDefault(file => file.Hash == fileName) is { } found
            ? new PageAnswer(found.Bytes, "application/octet-stream")
            : PageAnswer.NotFound;
    }

    IEnumerable<Offered> Files() =>
        from path in Directory.Exists(Folder) ? Directory.GetFiles(Folder, "*", SearchOption.AllDirectories) : []
        orderby path
        select new Offered(Path.GetRelativePath(Folder, path).Replace('\\', '/'), File.ReadAllBytes(path));

    static PageAnswer Catalogue(IEnumerable<Offered> offered)
    {
        string[] labels = ["downloadable"];
        var files = offered.Select(file => new
        {
            name = file.Name,
            size = file.Bytes.Length,
            sha256 = file.Hash,
            labels,
        });
        return new PageAnswer(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(new { files })), "application/json");
    }

    sealed record Offered(string Name, byte[] Bytes)
    {
        public string Hash => Convert.ToHexStringLower(SHA256.HashData(Bytes));
    }
}
