/*
 * Settings rows built around a button, which differ in what their models stream into them. Each
 * Bind only adds subscriptions to the bindings it is given, and no click is handled here, since
 * the streams deliver whole button models.
 */
namespace Pexa.Meta.Presenters.Settings;

public sealed class RegulatoryButtonElementControl : RegulatoryElementControl<RegulatoryButtonElementPresentationModel>
{
    public ButtonControl Action { get; set; } = null!;

    protected override void Bind(RegulatoryButtonElementPresentationModel model, CompositeDisposable bindings)
    {
        // The base row has already filled Caption from NameLabel when Bind runs, so a title that
        // arrives here replaces the name.
        bindings.Add(model.TitleLabel.Subscribe(Caption.SetBinding));
        bindings.Add(model.Button.Subscribe(Action.SetBindingAndSetActive));
    }
}

public sealed class ConnectSettingsControl : RegulatoryElementControl<ConnectSettingsElementModel>
{
    public ButtonControl Action { get; set; } = null!;
    public SceneObject Connected { get; set; } = null!;

    protected override void Bind(ConnectSettingsElementModel model, CompositeDisposable bindings)
    {
        bindings.Add(model.Button.Subscribe(Action.SetBindingAndSetActive));
        bindings.Add(model.Connected.Subscribe(isConnected => Connected.Active = isConnected));
    }
}

public sealed class QuorlIdSettingsControl : RegulatoryElementControl<QuorlIdSettingsModel>
{
    public ButtonControl Action { get; set; } = null!;
    public LabelControl Email { get; set; } = null!;

    protected override void Bind(QuorlIdSettingsModel model, CompositeDisposable bindings)
    {
        bindings.Add(model.LoginButton.Subscribe(Action.SetBinding));
        bindings.Add(model.Email.Subscribe(address => Email.SetBinding(LabelModel.Literal(address ?? ""))));
    }
}
