using System.Collections.Immutable;
using System.IO.Enumeration;
using Engine.Hosting;

namespace Engine.Content;

/// <summary>A mistake in an authored file, told so that its author can mend it.</summary>
public sealed class ContentException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>The folder of authored files. Found from the place of the program upwards, or set by the product's <c>_CONTENT</c> variable or
/// <c>--content</c>.</summary>
public sealed class ContentFolder(string root)
{
    /// <summary>Replaced whole, because content is read on a worker thread too.</summary>
    volatile ImmutableDictionary<string, string> delivered = ImmutableDictionary<string, string>.Empty;

    public string Root { get; } = Path.GetFullPath(root);

    /// <summary>Changes when files were delivered.</summary>
    public int Version { get; private set; }

    /// <summary>All files, in one order on all machines.</summary>
    public IEnumerable<string> AllNames =>
        Directory
            .EnumerateFiles(Root, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(Root, file).Replace('\\', '/'))
            .Union(delivered.Keys)
            .Order(StringComparer.Ordinal);

    /// <summary>The folder named <c>content</c> next to the program or above it.</summary>
    public static ContentFolder Find(string? given = null)
    {
        given ??= Environment.GetEnvironmentVariable(Product.Variable("CONTENT"));
        if (given != null)
            return Directory.Exists(given)
                ? new ContentFolder(given)
                : throw new ContentException($"There is no content folder {given}. Name the one that holds 'levels'.");
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, "content")))
                return new ContentFolder(Path.Combine(folder.FullName, "content"));
        throw new ContentException(
            $"No folder 'content' next to {AppContext.BaseDirectory} or above it. Say where it is with --content."
        );
    }

    /// <summary>Files that lie in a cache now count as the folder's own, in place of those that the cache gave before.</summary>
    internal void Deliver(string cache, IEnumerable<KeyValuePair<string, string>> files)
    {
        delivered = delivered
            .RemoveRange(delivered.Where(file => Path.GetDirectoryName(file.Value) == cache).Select(file => file.Key))
            .SetItems(files);
        Version++;
    }

    public string PathOf(string name) => delivered.GetValueOrDefault(name) ?? ShippedPathOf(name);

    internal string ShippedPathOf(string name) => Path.Combine(Root, name.Replace('/', Path.DirectorySeparatorChar));

    public bool Exists(string name) => File.Exists(PathOf(name));

    public string ReadText(string name)
    {
        if (Exists(name))
            return File.ReadAllText(PathOf(name));
        throw new ContentException(
            $"{PathOf(name)} is missing.{Nearest.Hint(Path.GetFileName(name), Names(Path.GetDirectoryName(name) ?? ""))}"
        );
    }

    /// <summary>The files of a folder, sorted by name, so that all machines read them in one order.</summary>
    public IEnumerable<string> Names(string folder, string pattern = "*")
    {
        var path = PathOf(folder);
        var late = delivered.Keys.Where(name =>
            Path.GetDirectoryName(ShippedPathOf(name)) == Path.TrimEndingDirectorySeparator(path)
            && FileSystemName.MatchesSimpleExpression(pattern, Path.GetFileName(name))
        );
        return (Directory.Exists(path) ? Directory.EnumerateFiles(path, pattern) : [])
            .Concat(late)
            .Select(file => Path.GetFileName(file))
            .Distinct()
            .Order(StringComparer.Ordinal);
    }
}

/// <summary>Finds what an author probably meant.</summary>
public static class Nearest
{
    /// <summary>" Did you mean 'x'?", or nothing when no name is near.</summary>
    public static string Hint(string wrong, IEnumerable<string> names)
    {
        var best = names
            .Select(name => (name, distance: Distance(wrong.ToLowerInvariant(), name.ToLowerInvariant())))
            .OrderBy(pair => pair.distance)
            .FirstOrDefault();
        return best.name != null && best.distance <= Math.Max(2, wrong.Length / 2)
            ? $" Did you mean '{best.name}'?"
            : "";
    }

    static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
                (diagonal, row[j]) = (
                    row[j],
                    Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (a[i - 1] == b[j - 1] ? 0 : 1))
                );
        }
        return row[^1];
    }
}
