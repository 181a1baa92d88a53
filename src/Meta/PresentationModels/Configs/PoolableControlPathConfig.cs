namespace Pexa.Meta.PresentationModels;

public enum PoolScene
{
    Menus,
    Match,
    Entry,
}

/// <param name="Size">How many views are made ahead.</param>
public sealed record PoolRow(PoolableComponentType Type, string Template, int Size);

/// <summary>The template of each kind of list element, and the pools that scenes keep of them.</summary>
/// <param name="poolSizes">From <c>content/menus/pools.json</c>.</param>
public sealed class PoolableControlPathConfig(
    MenuTables tables,
    Dictionary<PoolableComponentType, Dictionary<PoolScene, int>> poolSizes
)
{
    /// <summary>Null for a kind that no feature names a view for.</summary>
    public string? GetPath(PoolableComponentType type) => tables.Cells.GetValueOrDefault(type)?.Template;

    /// <summary>Of the kinds that the scene shows, those that have a template.</summary>
    public IEnumerable<PoolRow> Pools(PoolScene scene)
    {
        foreach (var (type, sizes) in poolSizes)
            if (sizes.TryGetValue(scene, out var size) && GetPath(type) is { } template)
                yield return new PoolRow(type, template, size);
    }
}
