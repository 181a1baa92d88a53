using Engine.Content;
using Pexa.Common.Match;

namespace Pexa.App;

/// <summary>Lists the names of all views, levels or heroes if an option says "list".</summary>
static class Listings
{
    const string List = "list";

    /// <summary>Returns the names that the options ask for, or null if they ask for none.</summary>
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
