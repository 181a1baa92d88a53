using Pexa.Common.Enums;

namespace Pexa.Client.Camera;

/// <summary>Answers a <see cref="BindCameraToLocalPlayer"/>: makes the camera follow the local player's character and
/// nobody else.</summary>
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

    protected override void OnUpdate() => Bind();

    /// <summary>Lets the camera follow and look at the local player's character from now on.</summary>
    public void Bind()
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
