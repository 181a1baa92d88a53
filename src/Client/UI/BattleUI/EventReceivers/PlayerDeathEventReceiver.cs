using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

public enum PlayerDeathState
{
    Alive,

    /// <summary>The hero died without a killer who scores.</summary>
    Suicide,
    KilledByPlayer,
}

/// <summary>Reports whether the local hero is dead, and why. The first report of a death is kept until the hero is
/// alive again. Its data is set before the state changes.</summary>
public interface IPlayerDeathEventReceiver
{
    IReadOnlyObservableProperty<PlayerDeathState> State { get; }
    SocialProfile KillerProfile { get; }
    Name KillerName { get; }
    Skin Skin { get; }

    /// <summary>Item that killed the hero; both ids are -1 for bare hands.</summary>
    PickupSkin KillerPickup { get; }

    /// <summary>Index in the <see cref="EnvironmentDeathCardTable"/> of the hazard that killed the hero, also if another
    /// player gets the credit.</summary>
    int KillerObjectIndex { get; }

    /// <summary>Seconds until the hero respawns; negative if the respawn is late.</summary>
    IObservable<float> SecondsUntilRespawn { get; }

    /// <summary>Time in the killer's taunt that the death card shows.</summary>
    float TimeStep { get; }

    void SetSuicideState(int killerObjectIndex);
    void SetKilledByPlayerState(
        in SocialProfile socialProfile,
        in Name name,
        in Skin skin,
        in PickupSkin killerPickup,
        int killerObjectIndex,
        float timeStamp
    );
    void SetAliveState();
    void SetRespawnTimer(float seconds);
}

public sealed class PlayerDeathEventReceiver : SceneBehaviour, IPlayerDeathEventReceiver
{
    readonly ObservableProperty<PlayerDeathState> _state = new();
    readonly ObservableProperty<float> _secondsUntilRespawn = new();

    public IReadOnlyObservableProperty<PlayerDeathState> State => _state;
    public SocialProfile KillerProfile { get; private set; }
    public Name KillerName { get; private set; }
    public Skin Skin { get; private set; }
    public PickupSkin KillerPickup { get; private set; } = new() { SkinId = -1 };
    public int KillerObjectIndex { get; private set; }
    public IObservable<float> SecondsUntilRespawn => _secondsUntilRespawn;
    public float TimeStep { get; private set; }

    bool IsAlive => _state.Value == PlayerDeathState.Alive;

    public void SetSuicideState(int killerObjectIndex)
    {
        if (!IsAlive)
            return;
        Log.Info("[PLayerDeathEventReceiver] Suicide state");
        KillerObjectIndex = killerObjectIndex;
        _state.Value = PlayerDeathState.Suicide;
    }

    public void SetKilledByPlayerState(
        in SocialProfile socialProfile,
        in Name name,
        in Skin skin,
        in PickupSkin killerPickup,
        int killerObjectIndex,
        float timeStamp
    )
    {
        if (!IsAlive)
            return;
        Log.Info("[PLayerDeathEventReceiver] Killed by player state");
        TimeStep = timeStamp;
        KillerProfile = socialProfile;
        KillerName = name;
        Skin = skin;
        KillerPickup = killerPickup;
        KillerObjectIndex = killerObjectIndex;
        _state.Value = PlayerDeathState.KilledByPlayer;
    }

    public void SetAliveState()
    {
        if (IsAlive)
            return;
        Log.Info("[PLayerDeathEventReceiver] Alive state");
        _state.Value = PlayerDeathState.Alive;
        _secondsUntilRespawn.Value = 0;
    }

    public void SetRespawnTimer(float seconds) => _secondsUntilRespawn.Value = seconds;
}
