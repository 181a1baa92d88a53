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

/// <summary>What keys and pads can stand on.</summary>
public interface IHighlightablePresentationModel
{
    IObservable<bool> IsHighlighted { get; }
    void SetHighlighted(bool highlighted);
}

/// <summary>An element for which being highlighted and being selected are one thing.</summary>
public interface ISelectablePresentationModel : IHighlightablePresentationModel
{
    IObservable<Unit> OnClick { get; }
    IReadOnlyReactiveProperty<bool> Selected { get; }
    IObservable<bool> Chosen { get; }
    void SetSelected(bool selected);

    IObservable<bool> IHighlightablePresentationModel.IsHighlighted => Selected;
    void IHighlightablePresentationModel.SetHighlighted(bool highlighted) => SetSelected(highlighted);
}

/// <summary>Only a click claims the selection of a collection; <see cref="Select"/> changes the look alone.</summary>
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
