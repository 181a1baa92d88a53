/*
 * Two small views that pair progress with text. The first binds a caption and a bar, the second
 * writes a text stream straight to its label.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class ProgressBarWithLabelControl : BaseControl<IProgressBarWithLabelPresentationModel>
{
    public LabelControl Caption { get; set; } = null!;
    public ProgressBarControl ProgressBar { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.Label.Subscribe(Caption.SetBindingAndSetActive));
        // Bound once per model, while the caption above is replaced whenever the stream publishes.
        ProgressBar.SetBinding(Model.ProgressBarModel);
    }
}

public sealed class ProgressLabelControl : BaseControl<IProgressLabelPresentationModel>
{
    public PexaTextWrapper Label { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Model.Label.Subscribe(Label.SetFixedString));
}
