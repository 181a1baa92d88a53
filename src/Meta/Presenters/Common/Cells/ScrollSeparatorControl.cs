namespace Pexa.Meta.Presenters.Common;

/// <summary>The caption of a section in a list.</summary>
public sealed class ScrollSeparatorControl : PoolableBaseControl<ScrollSeparatorPresentationModel>
{
    public LabelControl? Title { get; set; }

    protected override void OnModelUpdate(ScrollSeparatorPresentationModel model, CompositeDisposable modelBindings) =>
        Title?.SetBindingAndSetActive(model.Label);
}
