using Pexa.Common.Enums;
using Pexa.Common.Requests;

namespace Pexa.Client.Spectator;

/// <summary>Lets the local player watch the others once it is through or out, and takes it back to its own hero after
/// that. Who is only dead waits.</summary>
[InGroup<LateSimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class SpectatorEnableDisableSystem : SystemBase
{
    Query _spectators = null!,
        _passed = null!,
        _dropped = null!,
        _own = null!,
        _mortal = null!;

    protected override void OnCreate()
    {
        _spectators = Query<Spectator>();
        _passed = Query().All<OwnedLocally, PassedTag>();
        _dropped = Query().All<OwnedLocally, DroppedTag>();
        _own = Query().All<OwnedLocally, CharacterTag>();
        _mortal = Query().All<OwnedLocally, CharacterTag, IsDead>();
    }

    protected override void OnUpdate()
    {
        var isDead = false;
        foreach (var row in _mortal)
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
            if (_spectators.IsEmpty)
                World.Create(new Spectator());
            return;
        }
        _spectators.DestroyAll();
        if (IsLeftByCamera())
            World.Create(new BindCameraToLocalPlayer());
    }

    bool IsLeftByCamera()
    {
        foreach (var row in _own)
            if (row.IsEnabled<CameraFollowsMe>() && row.IsEnabled<CameraIsLookingAtMe>())
                return false;
        return !_own.IsEmpty;
    }
}

/// <summary>Chooses whom a spectator watches: the next one when the button is clicked or the last one is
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
        if (_clicks is not { SwitchSpectatorOnThisFrame: true } && World.Exists(spectator.Target))
            return;
        _clicks?.ResetSwitchSpectator();
        var (last, next) = Neighbours(spectator.Target);
        spectator.Target = next;
        if (next.IsNull)
            return;
        Film(last, false);
        Film(next, true);
    }

    /// <summary>Whom the camera leaves and who comes after that, round and round; nobody when the target is not among
    /// those who can be watched. Without a target the first one is left.</summary>
    (Entity last, Entity next) Neighbours(Entity target)
    {
        var (first, last) = (Entity.Null, Entity.Null);
        foreach (var row in _characters)
        {
            if (!last.IsNull)
                return (last, row.Entity);
            if (first.IsNull)
                first = row.Entity;
            if (row.Entity == target || !World.Exists(target))
                last = row.Entity;
        }
        return last.IsNull ? default : (last, first);
    }

    void Film(Entity character, bool on)
    {
        World.SetEnabled<CameraFollowsMe>(character, on);
        World.SetEnabled<CameraIsLookingAtMe>(character, on);
    }
}
