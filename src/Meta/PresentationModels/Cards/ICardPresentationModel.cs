namespace Pexa.Meta.PresentationModels;

public enum CardSizeType
{
    /// <summary>In reward windows.</summary>
    Default,

    /// <summary>In grids.</summary>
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

    // A listener may take the highlight away again at once; those after it must not be told the older value last.
    public virtual IObservable<bool> IsHighlighted => _isHighlighted.Select(_ => _isHighlighted.Value);

    public virtual void SetHighlighted(bool highlighted) => _isHighlighted.Value = highlighted;
}
