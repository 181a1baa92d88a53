using Pexa.Common.Enums;

namespace Pexa.Client.Camera;

/// <summary>Turns the camera to the local player's character when asked to, and away from all others.</summary>
[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class BindCameraToLocalPlayerSystem : SystemBase
{
    Query _own = null!,
        _filmed = null!,
        _requests = null!;

    protected override void OnCreate()
    {
        _own = Query().All<CharacterTag, OwnedLocally>();
        _filmed = Query().Present<CameraFollowsMe>().Present<CameraIsLookingAtMe>();
        _requests = Query<BindCameraToLocalPlayer>();
        Require<BindCameraToLocalPlayer>();
        Require(_own, "the local player's character");
        World.Create(new BindCameraToLocalPlayer());
    }

    protected override void OnUpdate()
    {
        var isBound = false;
        foreach (var row in _filmed)
        {
            var isOwn = row.IsEnabled<OwnedLocally>();
            World.SetEnabled<CameraFollowsMe>(row.Entity, isOwn);
            World.SetEnabled<CameraIsLookingAtMe>(row.Entity, isOwn);
            isBound |= isOwn;
        }
        if (isBound)
            _requests.DestroyAll();
    }
}
