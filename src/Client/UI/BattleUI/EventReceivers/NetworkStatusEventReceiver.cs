using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

public interface INetworkStatusEventReceiver
{
    /// <summary>Milliseconds to the server and back; 0 without one.</summary>
    IReadOnlyObservableProperty<float> Rtt { get; }

    void UpdateRtt(float rtt);
}

public sealed class NetworkStatusEventReceiver : SceneBehaviour, INetworkStatusEventReceiver
{
    readonly ObservableProperty<float> _rtt = new();

    public IReadOnlyObservableProperty<float> Rtt => _rtt;

    public void UpdateRtt(float rtt) => _rtt.Value = rtt;
}
