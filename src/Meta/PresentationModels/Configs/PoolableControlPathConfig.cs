namespace Pexa.Meta.PresentationModels;

public enum PoolScene
{
    Menus,
    Match,
    Entry,
}

/// <param name="Size">Number of views that are created in advance.</param>
public sealed record PoolRow(PoolableComponentType Type, string Template, int Size);

/// <summary>The template of each kind of list element, and the pools that scenes keep of them.</summary>
/// <param name="poolSizes">From <c>content/menus/pools.json</c>.</param>
public sealed class PoolableControlPathConfig(
    MenuTables tables,
    Dictionary<PoolableComponentType, Dictionary<PoolScene, int>> poolSizes
)
{
    /// <summary>The template of a type's view. Null if no feature names one.</summary>
    public string? GetPath(PoolableComponentType type) => tables.Cells.GetValueOrDefault(type)?.Template;

    /// <summary>The pools that a scene needs. Types without a template are left out.</summary>
    public IEnumerable<PoolRow> Pools(PoolScene scene)
    {
        foreach (var (type, sizes) in poolSizes)
            if (sizes.TryGetValue(scene, out var size) && GetPath(type) is { } template)
                yield return new PoolRow(type, template, size);
    }
}
