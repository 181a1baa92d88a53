using System.Collections.Immutable;
using System.IO.Enumeration;
using Engine.Hosting;

namespace Engine.Content;

/// <summary>An error in an authored file. The message tells its author how to correct it.</summary>
public sealed class ContentException(string message, Exception? inner = null) : Exception(message, inner);

/// <summary>The folder of authored files. It is looked for beside the program and in the folders above, unless the
/// product's <c>_CONTENT</c> variable or <c>--content</c> names it.</summary>
public sealed class ContentFolder(string root)
{
    /// <summary>Downloaded files by name. It is replaced as a whole, because worker threads read content too.</summary>
    volatile ImmutableDictionary<string, string> delivered = ImmutableDictionary<string, string>.Empty;

    public string Root { get; } = Path.GetFullPath(root);

    /// <summary>Changes whenever files were downloaded.</summary>
    public int Version { get; private set; }

    /// <summary>The names of all files, in the same order on all machines.</summary>
    public IEnumerable<string> AllNames =>
        Directory
            .EnumerateFiles(Root, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(Root, file).Replace('\\', '/'))
            .Union(delivered.Keys)
            .Order(StringComparer.Ordinal);

    /// <summary>Finds the folder named <c>content</c> beside the program or above it.</summary>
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

    /// <summary>Adds the files of a cache to the folder. They replace all that the cache delivered before.</summary>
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

    /// <summary>The files of a folder, sorted by name, so that all machines read them in the same order.</summary>
    public IEnumerable<string> Names(string folder, string pattern = "*")
    {
        var path = PathOf(folder);
        var deliveredFiles = delivered.Keys.Where(name =>
            Path.GetDirectoryName(ShippedPathOf(name)) == Path.TrimEndingDirectorySeparator(path)
            && FileSystemName.MatchesSimpleExpression(pattern, Path.GetFileName(name))
        );
        return (Directory.Exists(path) ? Directory.EnumerateFiles(path, pattern) : [])
            .Concat(deliveredFiles)
            .Select(file => Path.GetFileName(file))
            .Distinct()
            .Order(StringComparer.Ordinal);
    }
}

/// <summary>Suggests what an author probably meant by a wrong name.</summary>
public static class Nearest
{
    /// <summary>Returns " Did you mean 'x'?", or an empty text when no name is similar.</summary>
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

    /// <summary>Number of letters to add, remove or replace to turn one text into the other.</summary>
    static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var replaced = diagonal + (a[i - 1] == b[j - 1] ? 0 : 1);
                diagonal = row[j];
                row[j] = Math.Min(Math.Min(row[j], row[j - 1]) + 1, replaced);
            }
        }
        return row[^1];
    }
}
