namespace Pexa.Meta.PresentationModels;

/// <summary>Marks what the shop shows without selling it.</summary>
public abstract class ShopShowcaseItemPresentationModel : IDisposable
{
    public virtual void Dispose() { }
}

public sealed class ShowcaseItemPresentationModel : ShopShowcaseItemPresentationModel;
