/*
 * Shows the state of the connection and the ping, each from its own stream, so that either can
 * change without the other.
 */
namespace Pexa.Meta.Presenters.Hud;

public sealed class NetworkStatusControl : BaseControl<INetworkStatusPresentationModel>
{
    public StateSwitcher Switcher { get; set; } = null!;
    public PexaTextWrapper Ping { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.State.Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(Model.Ping.Subscribe(text => Ping.SetFixedString(text)));
    }
}
