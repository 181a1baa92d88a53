using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>How a container lays out its items. A setting that is unset
/// keeps the value of the view's template.</summary>
public sealed class PoolableScrollSettings
{
    public OptionalProperty<Vector3> Scale;
    public OptionalProperty<Vector3> Position;

    /// <summary>The vertical and the horizontal fit mode take effect only if both are set.</summary>
    public OptionalProperty<FitMode> VerticalFitMode;
    public OptionalProperty<FitMode> HorizontalFitMode;
    public OptionalProperty<Vector3> Size;
    public OptionalProperty<float> Spacing;
    public OptionalProperty<Alignment> Anchor;
    public OptionalProperty<bool> ControlChildW;
    public OptionalProperty<bool> ControlChildH;
}

/// <summary>A small list within one cell, across the direction of the large one.</summary>
/// <param name="size">Length of the small list's cell. Null takes the length of the longest item.</param>
public sealed class PoolableScrollContainerModel(
    IReadOnlyList<IPoolablePresentationModel> items,
    IItemSizeProvider itemSizeProvider,
    PoolableScrollSettings settings,
    float? size = null
) : IDynamicSizePoolablePresentationModel
{
    public PoolableScrollContainerModel(
        IReadOnlyList<IPoolablePresentationModel> items,
        IItemSizeProvider itemSizeProvider,
        float? size = null
    )
        : this(
            items,
            itemSizeProvider,
            new PoolableScrollSettings { Scale = Vector3.One, Position = Vector3.Zero },
            size
        ) { }

    public PoolableScrollContainerModel(
        IReadOnlyList<IPoolablePresentationModel> items,
        IItemSizeProvider itemSizeProvider,
        Vector3? size,
        Alignment? anchor
    )
        : this(items, itemSizeProvider)
    {
        Size = size;
        Anchor = anchor;
    }

    public PoolableComponentType Type => PoolableComponentType.ScrollContainer;
    public IReadOnlyList<IPoolablePresentationModel> Items => items;
    public PoolableScrollSettings Settings { get; set; } = settings;
    public Vector3? Size { get; set; }
    public Alignment? Anchor { get; set; }
    public float? Spacing { get; set; }

    public float GetSize() => size ?? items.Select(itemSizeProvider.Get).DefaultIfEmpty().Max();
}
