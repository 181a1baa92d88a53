namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// A button that repeats its click while it is held. This component must be on the object of its <see
/// cref="Button"/>.
/// </summary>
public sealed class LongPressButtonControl : ButtonControl, IPointerUp
{
    readonly SerialDisposable _repeating = new();

    /// <summary>Seconds between two clicks.</summary>
    public float ChangeValueInterval { get; set; } = 0.1f;

    public void OnPointerUp(PointerData pointer) => _repeating.Disposable = null;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(
            Button.PointerWentDown.Subscribe(_ =>
                _repeating.Disposable = Streams.Every(ChangeValueInterval).Subscribe(_ => Model.Click())
            )
        );
        modelBindings.Add(Disposable.Create(() => _repeating.Disposable = null));
    }
}
