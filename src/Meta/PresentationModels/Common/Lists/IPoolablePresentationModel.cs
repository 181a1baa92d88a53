namespace Pexa.Meta.PresentationModels;

/// <summary>An element of a list. Its type never changes, and decides which pooled view shows it.</summary>
public interface IPoolablePresentationModel
{
    PoolableComponentType Type { get; }
}

/// <summary>An element that knows its own length along the list.</summary>
public interface IDynamicSizePoolablePresentationModel : IPoolablePresentationModel
{
    float GetSize();
}
