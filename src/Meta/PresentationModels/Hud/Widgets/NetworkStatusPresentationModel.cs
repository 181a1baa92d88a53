using Engine.Entities;
using Pexa.Client.UI.BattleUI;
using Pexa.Meta.Configs.Settings;

namespace Pexa.Meta.PresentationModels;

public enum NetworkVisualState
{
    Stable,
    Average,
    Poor,
}

public interface INetworkStatusPresentationModel
{
    IObservable<NetworkVisualState> State { get; }
    IObservable<FixedString32> Ping { get; }
}

public sealed class NetworkStatusPresentationModel(INetworkStatusEventReceiver receiver, MatchmakingSettings settings)
    : INetworkStatusPresentationModel
{
    bool _wasBad;

    public IObservable<NetworkVisualState> State => Samples.Select(Classify);
    public IObservable<FixedString32> Ping =>
        Samples.Select(rtt => (int)rtt).DistinctUntilChanged().Select(rtt => new FixedString32($"{rtt} ms"));

    /// <summary>Emits the round-trip time once per interval. It watches the frames' time, because a timer
    /// would allocate memory at each interval.</summary>
    IObservable<float> Samples =>
        Streams
            .EveryFrame.Select(time => (int)(time.Elapsed / settings.PingUpdateInterval))
            .DistinctUntilChanged()
            .Select(_ => receiver.Rtt.Value);

    /// <summary>A bad connection has to get well below the limit before it counts as
    /// stable, so that the state doesn't flicker.</summary>
    NetworkVisualState Classify(float rtt)
    {
        _wasBad = _wasBad ? rtt > settings.GoodPingRestoredMs : rtt >= settings.AveragePingStartMs;
        if (!_wasBad)
            return NetworkVisualState.Stable;
        return rtt >= settings.PoorPingStartMs ? NetworkVisualState.Poor : NetworkVisualState.Average;
    }
}
