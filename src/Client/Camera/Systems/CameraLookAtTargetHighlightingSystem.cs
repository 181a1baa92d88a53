using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.Team;

namespace Pexa.Client.Camera;

/// <summary>Outlines the character that the camera looks at without following: the one who defeated the hero.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CameraLookAtTargetHighlightingSystem : SystemBase
{
    static readonly Color Enemy = new(1, 0, 0);

    Query _lookedAt = null!;

    protected override void OnCreate()
    {
        _lookedAt = Query()
            .All<CameraIsLookingAtMe, ActualSkinData, PlayerLink, AreaOutlineComponent>()
            .Off<CameraFollowsMe>();
        Require(_lookedAt, "somebody whom the camera looks at without following");
        Require<NetworkTime>();
        Require<GameFlowData>();
    }

    protected override void OnUpdate()
    {
        var isCoop = World.HasSingleton<CoopSettings>();
        var tick = World.Singleton<NetworkTime>().ServerTick;
        foreach (var row in _lookedAt)
        {
            if (!World.Exists(row.Get<ActualSkinData>().GradeEntity))
                continue;
            ref var outline = ref row.Get<AreaOutlineComponent>();
            World.TryGet(row.Get<PlayerLink>().PlayerEntity, out CompareToLocalOwnerTeamComponent team);
            outline.Color = isCoop ? team.OutlineColor : Enemy;
            outline.LastTick = tick;
        }
    }
}
