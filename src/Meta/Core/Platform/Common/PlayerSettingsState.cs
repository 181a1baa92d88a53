using Pexa.Meta.State;

namespace Pexa.Meta.Platform.Common;

/// <summary>Lets the storage of account settings read and change the settings in the player's state.</summary>
public sealed class PlayerSettingsState(PlayerState playerState) : IPlayerSettingsState
{
    public long StateId => playerState.State.Settings.StateId;
    public IObservable<long> StateIds => playerState.Observe(player => player.Settings.StateId);
    public IReadOnlyDictionary<string, string> Settings => playerState.State.GetSettings();

    public void Publish(IReadOnlyDictionary<string, string> settings) =>
        playerState.Change(player =>
        {
            PlayerConverter.FillSettings(player.Settings, settings);
            player.Settings.MutateStateId(player.Settings.StateId + 1);
        });
}
