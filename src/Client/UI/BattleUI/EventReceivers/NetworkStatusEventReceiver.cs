using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

public interface INetworkStatusEventReceiver
{
    /// <summary>Round trip to the server in milliseconds; 0 without a server.</summary>
    IReadOnlyObservableProperty<float> Rtt { get; }

    /// <summary>Whether the server of the current match doesn't answer.</summary>
    IReadOnlyObservableProperty<bool> IsReconnecting { get; }

    void UpdateRtt(float rtt);
}

public sealed class NetworkStatusEventReceiver : SceneBehaviour, INetworkStatusEventReceiver
{
    readonly ObservableProperty<float> _rtt = new();
    readonly ObservableProperty<bool> _isReconnecting = new();

    public IReadOnlyObservableProperty<float> Rtt => _rtt;
    public IReadOnlyObservableProperty<bool> IsReconnecting => _isReconnecting;

    public void UpdateRtt(float rtt) => _rtt.Value = rtt;

    public void UpdateIsReconnecting(bool isReconnecting) => _isReconnecting.Value = isReconnecting;
}
