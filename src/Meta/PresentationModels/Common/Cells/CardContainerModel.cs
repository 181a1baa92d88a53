/*
 * Wraps one element in a cell whose length and scale come from optional settings, with a fallback
 * for each that is unset.
 */
namespace Pexa.Meta.PresentationModels;

public sealed class ResizableCardSettings
{
    public OptionalProperty<float> Size;
    public OptionalProperty<float> Scale;
}

/// <summary>A cell that holds a single card, and can change its size and scale.</summary>
public sealed class CardContainerModel(
    IPoolablePresentationModel item,
    ResizableCardSettings cardSettings,
    IItemSizeProvider sizeProvider
) : IDynamicSizePoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.CardContainer;
    public IPoolablePresentationModel Item => item;
    public float Scale => cardSettings.Scale.HasValue ? cardSettings.Scale.Value : 1;

    /// <summary>
    /// The fallback asks by type, so an item's own GetSize is not consulted; only a set Size
    /// departs from the type's length.
    /// </summary>
    public float GetSize() => cardSettings.Size.HasValue ? cardSettings.Size.Value : sizeProvider.Get(item.Type);
}
