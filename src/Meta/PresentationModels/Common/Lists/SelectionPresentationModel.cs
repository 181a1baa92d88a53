namespace Pexa.Meta.PresentationModels;

public interface ISelectionModel
{
    IObservable<bool> OnSelection { get; }
    void OnClick();
}

public interface IHoverModel
{
    IReadOnlyReactiveProperty<bool> OnHover { get; }
    void OnHoverEnter();
    void OnHoverExit();
}

public interface ISelectionPresentationModel : ISelectionModel, IHoverModel, ISelectableModel;

/// <summary>An element that the player can move to with keys or a pad, and that is highlighted then.</summary>
public interface IHighlightablePresentationModel
{
    IObservable<bool> IsHighlighted { get; }
    void SetHighlighted(bool highlighted);
}

/// <summary>An element that is highlighted exactly while it is selected.</summary>
public interface ISelectablePresentationModel : IHighlightablePresentationModel
{
    IObservable<Unit> OnClick { get; }
    IReadOnlyReactiveProperty<bool> Selected { get; }
    IObservable<bool> Chosen { get; }
    void SetSelected(bool selected);

    IObservable<bool> IHighlightablePresentationModel.IsHighlighted => Selected;
    void IHighlightablePresentationModel.SetHighlighted(bool highlighted) => SetSelected(highlighted);
}

/// <summary>An element that asks its collection to be selected only when it is clicked.
/// <see cref="Select"/> just changes how it looks.</summary>
public class SelectionPresentationModel : ISelectionPresentationModel, IDisposable
{
    readonly ReactiveEvent<Unit> _onSelect = new();
    readonly ReactiveProperty<bool> _selected = new();
    readonly ReactiveProperty<bool> _onHover = new();

    public virtual IObservable<bool> OnSelection => _selected;
    public virtual IReadOnlyReactiveProperty<bool> OnHover => _onHover;
    public virtual IObservable<Unit> OnSelect => _onSelect;

    public virtual void OnClick()
    {
        _onSelect.Raise();
        Select();
    }

    public virtual void OnHoverEnter() => _onHover.Value = true;

    public virtual void OnHoverExit() => _onHover.Value = false;

    public virtual void Select() => _selected.SetAndTell(true);

    public virtual void Deselect() => _selected.SetAndTell(false);

    public virtual void Dispose() => _onHover.Dispose();
}
