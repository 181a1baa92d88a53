/*
 * Shows one language as a button with a label. A click only informs the model; the selection mark
 * follows IsHighlighted, so it changes when the model says so.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class LanguageElementControl : PoolableBaseControl<ILanguageElementPresentationModel>
{
    public Button Button { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public SceneObject Selection { get; set; } = null!;

    protected override void OnModelUpdate(ILanguageElementPresentationModel model, CompositeDisposable modelBindings)
    {
        Title.SetBinding(model.LanguageLabel);
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(model.IsHighlighted.Subscribe(isOn => Selection.Active = isOn));
    }
}
