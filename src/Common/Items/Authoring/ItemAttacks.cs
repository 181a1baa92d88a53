namespace Pexa.Common.Items.Authoring;

/// <summary>Finds the items that use each attack series. Each item lists its attacks in its own file, so that a new
/// weapon needs only one file.</summary>
public static class ItemAttacks
{
    /// <summary>Returns the items that use an attack series, by the file name of the series.</summary>
    public static ILookup<string, ItemType> Read(ContentFolder content, EnumNamesBlob enums)
    {
        var known = content.Names("combat/attacks", "*.json").Select(Path.GetFileNameWithoutExtension).ToHashSet();
        var uses = new List<(string attack, ItemType item)>();
        foreach (var (file, item) in Items(content, enums))
        {
            var attacks = AuthoredJson
                .Tree(content, $"items/{file}")
                .GetValue(nameof(ItemRecipe.Attacks), StringComparison.OrdinalIgnoreCase);
            foreach (var attack in attacks ?? Enumerable.Empty<Newtonsoft.Json.Linq.JToken>())
            {
                if (!known.Contains((string)attack!))
                    throw new ContentException(
                        $"{AuthoredJson.LocationOf(content.PathOf($"items/{file}"), attack)}: there are no attacks '{attack}'."
                            + $"{Nearest.Hint($"{attack}", known!)}"
                    );
                uses.Add(((string)attack!, item));
            }
        }
        return uses.ToLookup(use => use.attack, use => use.item);
    }

    public static IEnumerable<(string File, ItemType Item)> Items(ContentFolder content, EnumNamesBlob enums)
    {
        foreach (var file in content.Names("items", "*.json"))
            if (enums.TryGetValue(typeof(ItemType), Path.GetFileNameWithoutExtension(file), out var item))
                yield return (file, item);
    }
}
