/*
 * Keeps the state of one menu entry and turns the view's calls into observables. Hover and
 * highlight are separate: the view reports hover through OnHoverEnter and OnHoverExit, and the
 * owning menu decides on the highlight, which keys can move too. The owner also disposes the
 * entry.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>An entry of the corner menu.</summary>
public interface IMenuSettingsButtonModel : IHoverModel
{
    IObservable<Unit> OnClickObservable { get; }
    IReadOnlyReactiveProperty<bool> IsHidden { get; }
    IReadOnlyReactiveProperty<bool> IsHighlighted { get; }
    void SetHighlightState(bool isHighlighted);
    void SetHiddenState(bool isHidden);
    void OnClick();
}

public sealed class MenuSettingsButtonModel : IMenuSettingsButtonModel, IDisposable
{
    readonly ReactiveProperty<bool> _isHidden = new();
    readonly ReactiveProperty<bool> _isHighlighted = new();
    /// <summary>
    /// Keeps the last value, so a late subscriber learns at once whether the mouse is over the
    /// entry.
    /// </summary>
    readonly ReactiveProperty<bool> _onHover = new();
    readonly ReactiveEvent<Unit> _onClick = new();

    public IObservable<Unit> OnClickObservable => _onClick;
    public IReadOnlyReactiveProperty<bool> IsHidden => _isHidden;
    public IReadOnlyReactiveProperty<bool> IsHighlighted => _isHighlighted;
    public IReadOnlyReactiveProperty<bool> OnHover => _onHover;

    public void SetHighlightState(bool isHighlighted) => _isHighlighted.Value = isHighlighted;

    public void SetHiddenState(bool isHidden) => _isHidden.Value = isHidden;

    public void OnClick() => _onClick.Raise();

    public void OnHoverEnter() => _onHover.Value = true;

    public void OnHoverExit() => _onHover.Value = false;

    public void Dispose()
    {
        _isHidden.Dispose();
        _isHighlighted.Dispose();
        _onHover.Dispose();
        // Completes the event, so that click subscribers are told that no more clicks will come.
        _onClick.Complete();
    }
}
