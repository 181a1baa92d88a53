using Engine.Entities;
using Engine.Netcode;
using Pexa.Client.Bounds.Outline;
using Pexa.Common.Character;
using Pexa.Common.Character.Skins;
using Pexa.Common.GameFlow;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.Player;
using Pexa.Common.Team;

namespace Pexa.Client.Character;

/// <summary>Lights up the outlines of those whom somebody wants to see, and those of teammates. All others keep their dark
/// contour.</summary>
[InGroup<PresentationGroup>]
[After<CheckOutlineArea>]
[After<Camera.CameraLookAtTargetHighlightingSystem>]
[After<SetTeamTheSameAsLocalSystem>]
[RunsIn(WorldKind.Client)]
public sealed class SetOutlineSystem : SystemBase
{
    Query characters = null!;

    protected override void OnCreate()
    {
        characters = Query().All<AreaOutlineComponent, ActualSkinData, Health, PlayerLink>();
        Require<NetworkTime>();
        Require<GameFlowData>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        var isCoop = World.HasSingleton<CoopSettings>();
        World.TrySingleton(out TeamVisualPresets looks);
        foreach (var row in characters)
        {
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (!World.Exists(body))
                continue;
            ref var outline = ref row.Get<AreaOutlineComponent>();
            var isAsked = outline.LastTick.IsValid && outline.LastTick == now;
            var isMate = false;
            if (isCoop && World.TryGet(row.Get<PlayerLink>().PlayerEntity, out CompareToLocalOwnerTeamComponent team))
            {
                isMate = team is { IsTheSameTeamAsLocalOwner: true, IsLocalOwner: false } && looks.EnableVisibleOutline;
                if (isMate || team.IsLocalOwner)
                    outline.Color = team.OutlineColor;
            }
            var wanted = (isAsked || isMate) && !row.Get<Health>().IsDead;
            if (!wanted && !outline.IsVisableInLastUpdate)
                continue; // while it shows, its colour and the body may change
            outline.IsVisableInLastUpdate = wanted;
            World.SetOnParts(
                body,
                new OutlineColorMaterialProperty { Value = wanted ? outline.Color : SkinContent.Contour }
            );
            World.SetOnParts(
                body,
                new EnableVisableOutlineProperty { Value = wanted && (!isMate || looks.EnableUnvisibleOutline) ? 1 : 0 }
            );
        }
    }
}
