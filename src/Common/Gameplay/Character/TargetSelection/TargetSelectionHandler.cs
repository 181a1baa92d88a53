using Pexa.Utils;

namespace Pexa.Common.Gameplay.Character.TargetSelection;

/// <summary>Chooses whom a character's attacks and aim turn to: the best score wins, the earlier one of two equals.</summary>
public static class TargetSelectionHandler
{
    /// <summary>What the rays that look for targets belong to.</summary>
    const uint SightCategory = 1u << 31;

    public static void Execute(
        ReadOnlySpan<Entity> targets,
        in FrameDataAspect character,
        in IntervalsExecutor.Context context,
        bool isCoop
    )
    {
        var world = context.World;
        ref var selected = ref character.SelectedTarget;
        var tick = context.Tick;
        if (
            selected.PauseBegin.IsValid
            && selected.PauseEnd.IsValid
            && !selected.PauseBegin.IsNewerThan(tick)
            && !tick.IsNewerThan(selected.PauseEnd)
        )
        {
            Follow(world, ref selected);
            return;
        }

        ref readonly var presets = ref context.Singletons.TargetSelectionPresetSingleton;
        ref readonly var items = ref context.Singletons.ItemTable;
        var item = character.ActiveItem.Type;
        var preset = GetPreset(item, character.OverrideTargetComponent, presets, items);
        var view = new TargetView(
            character.Transform,
            character.GeneralInputComponentData,
            character.Control,
            world.IsEnabled<AIControlledTag>(character.Entity),
            preset
        );
        var avoidsTeam = isCoop && !context.Singletons.CoopSettings.AllowAutotargetingTeammates;
        var own = avoidsTeam && world.TryGet(character.Entity, out TeamLink team) ? team.Team : Entity.Null;
        var sight = new CollisionFilter(SightCategory, preset.BlockSelectionMask);

        var winner = Entity.Null;
        var point = Vector3.Zero;
        var best = 0f;
        foreach (var entity in targets)
        {
            if (entity == character.Entity)
                continue;
            ref readonly var target = ref world.Get<CombatTarget>(entity);
            if (
                target.TargetDisabled
                || !own.IsNull && world.TryGet(entity, out TeamLink other) && other.Team == own
                || world.TryGet(entity, out Health health) && health.IsDead
            )
                continue;
            var focus = world.Get<LocalTransform>(entity).Position + target.FocusOffset;
            if (!view.IsInRange(focus))
                continue;
            if (
                context.WorldContext.PhysicsWorld.CastRay(
                    view.Origin,
                    focus,
                    sight,
                    out var hit,
                    QueryInteraction.IgnoreTriggers
                )
                && hit.Entity != entity
            )
                continue;
            var score = target.PriorityCoefficient * view.Score(focus);
            if (!(best < score))
                continue;
            winner = entity;
            point = focus;
            best = score;
        }
        selected.Entity = winner;
        selected.FocusPosition = point;
        selected.Position = point;
        if (!winner.IsNull)
            selected.MarkType = GetMarkType(
                Vector3.DistanceSquared(view.Origin, point),
                item,
                character.OverrideTargetComponent,
                items,
                presets
            );
    }

    /// <summary>A paused choice stays, and its point moves with it.</summary>
    static void Follow(World world, ref SelectedTarget selected)
    {
        if (!world.Exists(selected.Entity))
            selected = default;
        else if (
            world.TryGet(selected.Entity, out CombatTarget target)
            && !target.TargetDisabled
            && world.TryGet(selected.Entity, out LocalTransform place)
        )
            selected.FocusPosition = selected.Position = place.Position + target.FocusOffset;
    }

    /// <summary>What an override asks for, else what the held item does, else the default.</summary>
    public static TargetSelectionPresetSingleton.Preset GetPreset(
        ItemType itemType,
        in OverrideTargetComponent overrideTarget,
        in TargetSelectionPresetSingleton presets,
        in ItemCommonDataTable table
    ) =>
        TryGetHash(itemType, overrideTarget, table, out var hash)
        && presets.TryGetTargetSelectionPreset(hash, out var preset)
            ? preset
            : presets.Value.DefaultPreset;

    /// <summary>The mark with the largest distance that the target is beyond.</summary>
    /// <param name="range">Squared.</param>
    public static MarkType GetMarkType(
        float range,
        ItemType itemType,
        in OverrideTargetComponent overrideTarget,
        in ItemCommonDataTable table,
        in TargetSelectionPresetSingleton presets
    )
    {
        if (
            !TryGetHash(itemType, overrideTarget, table, out var hash)
            || !presets.TryGetMarkDistanceData(hash, out var index)
        )
            return MarkType.None;
        var marks = presets.GetMarkDistanceDataBlob(index);
        for (var i = marks.Length - 1; i >= 0; i--)
            if (marks[i].MinDistanceToShow * marks[i].MinDistanceToShow < range)
                return marks[i].MarkType;
        return MarkType.None;
    }

    static bool TryGetHash(
        ItemType itemType,
        in OverrideTargetComponent overrideTarget,
        in ItemCommonDataTable table,
        out int hash
    )
    {
        if (!overrideTarget.HasOverride)
            return table.TryGetItemTargetingPresetHash(itemType, out hash) && hash != 0;
        hash = overrideTarget.Hash;
        return true;
    }
}
