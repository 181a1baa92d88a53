namespace Pexa.Meta.PresentationModels;

/// <summary>The caption between two groups of a list.</summary>
public sealed class ScrollSeparatorPresentationModel(LabelModel? label = null) : IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.CustomizationScrollSeparator;
    public LabelModel? Label { get; set; } = label;
}

/// <summary>An element that is one picture.</summary>
public abstract class ImagePoolabelPresentationModel(string image) : IPoolablePresentationModel
{
    public abstract PoolableComponentType Type { get; }
    public string Image => image;
}
