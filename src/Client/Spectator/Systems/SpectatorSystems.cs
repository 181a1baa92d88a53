using Pexa.Common.Enums;
using Pexa.Common.Requests;
using Pexa.Common.WinConditions;

namespace Pexa.Client.Spectator;

/// <summary>Makes local players spectators once they have passed or dropped out, and returns the camera to their own
/// hero when they play again. Nothing changes while their hero is only dead.</summary>
[InGroup<LateSimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class SpectatorEnableDisableSystem : SystemBase
{
    Query _spectators = null!,
        _passed = null!,
        _dropped = null!,
        _own = null!,
        _ownDeaths = null!;

    protected override void OnCreate()
    {
        _spectators = Query<Spectator>();
        _passed = Query().All<OwnedLocally, PassedTag>();
        _dropped = Query().All<OwnedLocally, DroppedTag>();
        _own = Query().All<OwnedLocally, CharacterTag>();
        _ownDeaths = Query().All<OwnedLocally, CharacterTag, IsDead>();
    }

    protected override void OnUpdate()
    {
        var isDead = false;
        foreach (var row in _ownDeaths)
            isDead = row.Get<IsDead>().DeathTime.IsValid;
        if (isDead)
            return;

        var isOutOfPlay = false;
        foreach (var row in _passed)
            isOutOfPlay |= row.Get<PassedTag>().IsPassed;
        foreach (var row in _dropped)
            isOutOfPlay |= row.Get<DroppedTag>().IsDropped;
        if (isOutOfPlay)
        {
            if (_spectators.IsEmpty && !IsRoundEnding())
                World.Create(new Spectator());
            return;
        }
        // The player's new hero is filmed from the start, but so is whoever was watched until now.
        var wasWatching = !_spectators.IsEmpty;
        _spectators.DestroyAll();
        if (wasWatching || IsOwnHeroUnfilmed())
            World.Create(new BindCameraToLocalPlayer());
    }

    /// <summary>Whether the round is over, or likely to be in a moment, as bots take the places that are left. Nobody is
    /// worth leaving the own hero for then, while it is still there.</summary>
    bool IsRoundEnding() =>
        World.TrySingleton(out GameFlowData flow)
        && (
            flow.CurrentState >= GameFlowState.RoundIsOver
            || flow.RoundCtx.AllRealPlayerPassed
                && !_own.IsEmpty
                && World.TrySingleton(out WinConditionsData rules)
                && rules.WinConditions.HaveCondition(WinConditionType.Bot_Win_When_Players_Passed)
        );

    bool IsOwnHeroUnfilmed()
    {
        foreach (var row in _own)
            if (row.IsEnabled<CameraFollowsMe>() && row.IsEnabled<CameraIsLookingAtMe>())
                return false;
        return !_own.IsEmpty;
    }
}

/// <summary>Chooses whom a spectator watches: the next character when the button is clicked or the current one is
/// gone.</summary>
[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class SwitchSpectatorTargetSystem : SystemBase
{
    UIClickEventReceiver? _clicks;
    Query _characters = null!;

    protected override void OnCreate()
    {
        _clicks = World.FindSceneObject<UIClickEventReceiver>();
        _characters = Query().All<CharacterTag, Identity>().Present<CameraFollowsMe>().Present<CameraIsLookingAtMe>();
        Require<Spectator>();
        Require<PexaInputControlsHolder>();
    }

    protected override void OnUpdate()
    {
        ref var spectator = ref World.Singleton<Spectator>();
        FindAgain(ref spectator);
        if (_clicks is not { SwitchSpectatorOnThisFrame: true } && World.Exists(spectator.Target))
            return;
        _clicks?.ResetSwitchSpectator();
        spectator.Target = FindNext(spectator.Target);
        if (spectator.Target.IsNull)
            return;
        Film(spectator.Target);
        spectator.Watched = World.Get<Identity>(spectator.Target);
    }

    /// <summary>Goes on with the same player when their hero has been made anew, as at the start of a round.</summary>
    void FindAgain(ref Spectator spectator)
    {
        if (spectator.Target.IsNull || World.Exists(spectator.Target))
            return;
        foreach (var row in _characters)
        {
            if (row.Get<Identity>().ID != spectator.Watched.ID)
                continue;
            spectator.Target = row.Entity;
            Film(row.Entity);
            return;
        }
    }

    /// <summary>Returns the character after <paramref name="target"/>; the last is followed by the first. Without a
    /// target it is the second, and null if <paramref name="target"/> is alive but can't be watched.</summary>
    Entity FindNext(Entity target)
    {
        var (first, last) = (Entity.Null, Entity.Null);
        foreach (var row in _characters)
        {
            if (!last.IsNull)
                return row.Entity;
            if (first.IsNull)
                first = row.Entity;
            if (row.Entity == target || !World.Exists(target))
                last = row.Entity;
        }
        return last.IsNull ? default : first;
    }

    /// <summary>Leaves all others: the player's own hero, and a killer whom the camera still looks at.</summary>
    void Film(Entity character)
    {
        foreach (var row in _characters)
        {
            World.SetEnabled<CameraFollowsMe>(row.Entity, row.Entity == character);
            World.SetEnabled<CameraIsLookingAtMe>(row.Entity, row.Entity == character);
        }
    }
}
