/*
 * Controls that fill a group of labels from one model. DescriptionLabelControl and
 * LabelWithBgUIControl pass on the labels that the model has at binding, while NamedValueControl
 * subscribes and rebinds whenever the model's streams send a new label.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class DescriptionLabelControl : BaseControl<IDescriptionLabelModel>
{
    public LabelControl Title { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Title.SetBindingAndSetActive(Model.Title);
        Description.SetBindingAndSetActive(Model.Description);
    }
}

public sealed class NamedValueControl : BaseControl<INamedValuePresentationModel>
{
    public LabelControl Name { get; set; } = null!;
    public LabelControl Value { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Both subscriptions belong to modelBindings, so they end with this model's binding.
        modelBindings.Add(Model.Name.Subscribe(Name.SetBinding));
        modelBindings.Add(Model.Value.Subscribe(Value.SetBinding));
    }
}

public sealed class LabelWithBgUIControl : BaseControl<LabelWithBgModel>
{
    public Graphic Bg { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Without ChangeBgAlpha only the tone changes: a background at alpha 0.4 stays at 0.4
        // whatever alpha BgColor has.
        Bg.Color = Model.ChangeBgAlpha ? Model.BgColor : Model.BgColor.WithAlpha(Bg.Color.A);
        Title.SetBindingAndSetActive(Model.LabelModel);
    }
}
