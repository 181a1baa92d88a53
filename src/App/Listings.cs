using Engine.Content;
using Pexa.Common.Match;

namespace Pexa.App;

/// <summary>Answers "list" in place of a view, a level or a hero.</summary>
static class Listings
{
    const string List = "list";

    /// <summary>The names that were asked for; null where the options ask for none.</summary>
    public static IEnumerable<string>? AskedFor(Options options)
    {
        var content = ContentFolder.Find(options.Content);
        if (options.Gallery == List)
            return content
                .AllNames.Where(file => file.StartsWith("views/", StringComparison.Ordinal))
                .Select(file => Path.ChangeExtension(file["views/".Length..], null));
        if (options.Level == List)
            return new MatchContent(content).Levels.Table.Levels.Values.Select(level => level.Name.Text).Order();
        if (options.Hero == List || options.Show == List)
            return content.Names("heroes", "*.json").Select(file => Path.GetFileNameWithoutExtension(file));
        return null;
    }
}
