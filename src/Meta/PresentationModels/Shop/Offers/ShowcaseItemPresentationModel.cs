namespace Pexa.Meta.PresentationModels;

/// <summary>An element that the shop displays but doesn't sell.</summary>
public abstract class ShopShowcaseItemPresentationModel : IDisposable
{
    public virtual void Dispose() { }
}

public sealed class ShowcaseItemPresentationModel : ShopShowcaseItemPresentationModel;
