namespace Pexa.Meta.Presenters.Common;

public sealed class LabelControl : BaseControl<ILabelModel>
{
    public PexaTextWrapper Label { get; set; } = null!;

    /// <summary>
    /// Whether a text that is no localisation key may contain markup. By default it is shown verbatim, since it may
    /// be a player's name.
    /// </summary>
    public bool LiteralHasMarkup { get; set; }

    public void SetAlias(string alias, params string[]? args) => Label.SetAlias(alias, args);

    public void SetText(string text) => Label.Text = text;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        if (Model.LabelColor is { } color)
            Label.Color = color;
        var value = string.IsNullOrEmpty(Model.LabelValue) ? Model.FixedValue.Text : Model.LabelValue;
        if (Model.IsAlias && value != "")
            Label.SetAlias(value, Model.Args);
        else if (Model.Args is { Length: > 0 } args)
            Label.Text = LocalizationHelper.Format(value, args);
        else if (LiteralHasMarkup || Model is ILabelWithUrlModel)
            Label.Text = value;
        else
            Label.SetFixedString(value.AsSpan());

        if (Model is not ILabelWithUrlModel linked)
            return;
        Label.CatchesPointer = true;
        modelBindings.Add(Label.OnClickUrl.Subscribe(linked.ClickUrl));
    }
}
