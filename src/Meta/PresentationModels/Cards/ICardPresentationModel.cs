namespace Pexa.Meta.PresentationModels;

public enum CardSizeType
{
    /// <summary>The size in reward windows.</summary>
    Default,

    /// <summary>The size in grids.</summary>
    Customization,
    Square,
}

/// <summary>A card never changes the player. It passes a click on, and its owner decides what that does.</summary>
public interface ICardPresentationModel : IPoolablePresentationModel
{
    CardSizeType SizeType { get; }
}

/// <summary>An element that is told when keys or a pad have moved onto it.</summary>
public interface INavigatablePresentationModel
{
    IObservable<Unit> OnNavigate { get; }
    void NavigateTo();
}

/// <summary>A card that keeps a highlight of its own.</summary>
public abstract class HighlightableCardModel : IPoolablePresentationModel, IHighlightablePresentationModel
{
    readonly ReactiveProperty<bool> _isHighlighted = new();

    public abstract PoolableComponentType Type { get; }

    // A subscriber may change the highlight again while it is notified. The current value is read for each subscriber,
    // so that those after it don't end up with the outdated value.
    public virtual IObservable<bool> IsHighlighted => _isHighlighted.Select(_ => _isHighlighted.Value);

    public virtual void SetHighlighted(bool highlighted) => _isHighlighted.Value = highlighted;
}
