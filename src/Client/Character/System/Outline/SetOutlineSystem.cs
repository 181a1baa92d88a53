using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.Skins;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.Items.Components;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.Team;

namespace Pexa.Client.Character;

/// <summary>Colours the outlines of characters that an area or effect marks, of teammates, of the own hero in a fight or
/// crowd or off the feet, and of whom their next blow will meet. All others keep their dark contour.</summary>
[InGroup<PresentationGroup>]
[After<CheckOutlineArea>]
[After<Camera.CameraLookAtTargetHighlightingSystem>]
[After<SetTeamTheSameAsLocalSystem>]
[RunsIn(WorldKind.Client)]
public sealed class SetOutlineSystem : SystemBase
{
    /// <summary>Metres. The own hero is in a crowd if another hero is nearer than the first, and until all are further away
    /// than the second.</summary>
    const float Crowded = 5,
        Alone = 9;

    /// <summary>Same colour as the pointer above the own hero.</summary>
    static readonly Color Own = Color.Hex("#ffe81f");

    /// <summary>What remains of the target where it stands before the own hero. Half leaves out every second pixel, which is
    /// the finest pattern.</summary>
    const float TargetRemains = 0.5f;

    Query _characters = null!;

    protected override void OnCreate()
    {
        _characters = Query().All<AreaOutlineComponent, ActualSkinData, Health, PlayerLink>().All<LocalTransform>();
        Require<WorldContext>();
        Require<NetworkTime>();
        Require<GameFlowData>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        var isCoop = World.HasSingleton<CoopSettings>();
        World.TrySingleton(out TeamVisualPresets looks);
        var target = MarkedTarget(out var markColor);
        foreach (var row in _characters)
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
            var isOwn = World.IsEnabled<OwnedLocally>(row.Entity);
            var isOwnInFight =
                isOwn && (!target.IsNull || IsOffFeet(row) || IsInCrowd(row, outline.IsVisableInLastUpdate));
            var isTarget = row.Entity == target;
            if (isOwnInFight)
                outline.Color = Own;
            else if (isTarget)
                outline.Color = markColor;
            var isAlive = !row.Get<Health>().IsDead;
            var isOutlined = (isAsked || isMate || isOwnInFight || isTarget) && isAlive;
            if (!isOutlined && !outline.IsVisableInLastUpdate && !isOwn)
                continue; // a visible outline is updated, as its colour or the body may change
            outline.IsVisableInLastUpdate = isOutlined;
            World.SetOnParts(
                body,
                new OutlineColorMaterialProperty { Value = isOutlined ? outline.Color : SkinContent.Contour }
            );
            World.SetOnParts(body, new HeldBySubjectProperty { Value = isTarget ? TargetRemains : 0 });
            // The own hero's outline is also visible through walls, so that players don't lose sight of it.
            var isSeenThroughWalls =
                isOwn && isAlive || isOutlined && (isMate ? looks.EnableUnvisibleOutline : isAsked);
            World.SetOnParts(body, new EnableVisableOutlineProperty { Value = isSeenThroughWalls ? 1 : 0 });
            if (isOwn)
                KeepItemsSolid(row.Entity);
            World.SetOnParts(body, new HiddenOutlineColorProperty { Value = isOwn ? Own : outline.Color });
        }
    }

    /// <summary>Returns whom the next blow of the own hero will meet, and the colour of the mark above them.</summary>
    Entity MarkedTarget(out Color color)
    {
        color = default;
        if (
            !World.TrySingleton(out TargetSelectionMarkData mark)
            || !mark.Enabled
            || !World.TryGet(World.Query<SelectedTarget, OwnedLocally>().First, out SelectedTarget target)
            || World.Singleton<TargetSelectionMarkSettings>().Find(mark.MarkType) is not { } look
        )
            return default;
        color = look.Color;
        return target.Entity;
    }

    /// <summary>Neither a hero nor their outline shows through what they swing before themselves.</summary>
    void KeepItemsSolid(Entity hero)
    {
        foreach (var view in World.TryBuffer<CharacterViewItemsVisuals>(hero))
        {
            if (!World.TryGet(view.Entity, out ItemVisualLoadComponent item))
                continue;
            World.SetOnParts(item.Visual, new HeldBySubjectProperty { Value = 1 });
            // What has such an outline is drawn after the outlines that show through it.
            World.SetOnParts(item.Visual, new EnableVisableOutlineProperty { Value = 1 });
        }
    }

    /// <summary>Whether a hero was thrown or knocked out, and is not quite back on their feet.</summary>
    static bool IsOffFeet(in Row hero) =>
        hero.Has<LocoStateMachineComponent>()
        && hero.Get<LocoStateMachineComponent>().IsEnabled(LocoFeatureMask.HitInvincibility);

    bool IsInCrowd(in Row hero, bool wasInCrowd)
    {
        var position = hero.Get<LocalTransform>().Position;
        foreach (var other in _characters)
            if (
                other.Entity != hero.Entity
                && Vector3.Distance(other.Get<LocalTransform>().Position, position) < (wasInCrowd ? Alone : Crowded)
            )
                return true;
        return false;
    }
}
