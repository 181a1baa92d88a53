/*
 * Holds the face, size states and highlight object that card views share; a derived view adds
 * FollowHighlight's subscription to its modelBindings, so that it ends with the binding.
 */
namespace Pexa.Meta.Presenters.Cards;

/// <summary>Base of the views on the template <c>cards/Card</c>.</summary>
public abstract class CardControl<T> : PoolableBaseControl<T>
    where T : class
{
    public CardFace Face { get; set; } = null!;
    public SceneObject Highlight { get; set; } = null!;

    [States(typeof(CardSizeType))]
    public StateSwitcher Sizes { get; set; } = null!;

    protected IDisposable FollowHighlight(IHighlightablePresentationModel model) =>
        model.IsHighlighted.Subscribe(isHighlighted => Highlight.Active = isHighlighted);
}
