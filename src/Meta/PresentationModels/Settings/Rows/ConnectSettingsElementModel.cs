namespace Pexa.Meta.PresentationModels;

/// <summary>A row that connects the account to an external service.</summary>
public sealed class ConnectSettingsElementModel(ILabelModel nameLabel, bool connected)
    : RegulatoryElementPresentationModel(0, nameLabel)
{
    public const string CONNECT_ALIAS = "connect";

    readonly ReactiveProperty<bool> _connected = new(connected);
    readonly ButtonModel _connect = RegulatoryButtonElementPresentationModel.ButtonOf(
        CONNECT_ALIAS,
        ButtonState.Yellow
    );

    public override PoolableComponentType Type => PoolableComponentType.ConnectSettingsElement;
    public IReadOnlyReactiveProperty<bool> Connected => _connected;
    public IObservable<Unit> OnConnect => _connect.OnClick;

    /// <summary>The button that connects; null while the service is connected.</summary>
    public IObservable<IButtonModel?> Button => _connected.Select(isConnected => isConnected ? null : _connect);

    public void SetState(bool isConnected) => _connected.Value = isConnected;
}
