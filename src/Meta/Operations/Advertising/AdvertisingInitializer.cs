/*
 * Fixes the set of available ad types at start-up, then waits on the network chain for the first
 * player that has a PrimaryPlayer and initialises the matching networks.
 */
using System.Reactive.Linq;
using Engine.Injection;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Analytics;

namespace Pexa.Meta.Platform.Advertising;

/// <summary>Starts the ad networks that the rules allow on this device, as soon as the player is known.</summary>
public sealed class AdvertisingInitializer(
    PexaNetworkChainObserver chain,
    IEnumerable<IAdvertisingInitializable> networks,
    IReadonlyWorldContainer world,
    IMediator mediator,
    IEventLogger? events = null
) : IInitializable, IDisposable
{
    IDisposable? _firstPlayer;

    public void Initialize()
    {
        var available = mediator.Dispatch(new AdvertisementQuery.AdsAvailable()).ToHashSet();
        events?.AddLoggerEvent("ADS_INIT", new { ADS = available.Select(type => type.ToString()).ToArray() });
        // The filter stands before Take(1), so a player without a PrimaryPlayer doesn't use up the
        // single take. After one match the subscription ends, and later players don't initialise
        // the networks again.
        _firstPlayer = chain
            .PlayerReceived.Where(player => player.PrimaryPlayer != null)
            .Take(1)
            .Subscribe(player =>
            {
                foreach (var network in networks.Where(network => available.Contains(network.Type)))
                    network.Init($"{player.PrimaryPlayer.PlayerId}_{world.World}");
            });
    }

    public void Dispose() => _firstPlayer?.Dispose();
}
