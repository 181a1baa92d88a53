/*
 * Holds the two elements of a stacked cell, either of which may be null, and turns the padding
 * flag into the name of a visual state. A subclass has to supply the pooled type.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>Two elements, one above the other.</summary>
public interface IDoubleSlotContainerModel : IPoolablePresentationModel
{
    IPoolablePresentationModel? TopItem { get; }
    IPoolablePresentationModel? BottomItem { get; }

    /// <summary>Name of the view's visual state that sets the padding.</summary>
    string PaddingState { get; }

    /// <summary>True puts the elements into frames.</summary>
    bool UseHolders { get; }
}

public abstract class DoubleSlotContainerModel(
    IPoolablePresentationModel? topOffer,
    IPoolablePresentationModel? botOffer,
    bool topPadding,
    bool useHolders
) : IDoubleSlotContainerModel
{
    public const string DEFAULT = "Default";
    public const string TOP_PADDING = "TopPadding";

    /// <summary>
    /// Starts with both slots empty, for subclasses that fill them later through the setters.
    /// </summary>
    protected DoubleSlotContainerModel(bool topPadding, bool useHolders)
        : this(null, null, topPadding, useHolders) { }

    public abstract PoolableComponentType Type { get; }
    /// <summary>
    /// Assigning raises no event, so fill the slot before a view reads it.
    /// </summary>
    public IPoolablePresentationModel? TopItem { get; set; } = topOffer;
    public IPoolablePresentationModel? BottomItem { get; set; } = botOffer;
    public bool UseHolders => useHolders;
    public string PaddingState => topPadding ? TOP_PADDING : DEFAULT;
}
