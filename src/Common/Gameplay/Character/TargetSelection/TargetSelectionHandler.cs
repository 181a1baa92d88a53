/*
 * Execute first checks whether the selection is paused; if so, Follow only updates the position of
 * the current target. Otherwise it picks a preset from the override or held item, builds a
 * TargetView from it, and filters the candidates by state, team, range and line of sight. The
 * remaining ones are scored, and the winner is written to the character's SelectedTarget along
 * with a mark chosen by distance. GetPreset and GetMarkType both find their data through
 * TryGetHash, so an override affects both.
 */
using Pexa.Utils;

namespace Pexa.Common.Gameplay.Character.TargetSelection;

/// <summary>Chooses the target that a character's attacks and aim turn to. The best score wins; of equal ones, the
/// first.</summary>
public static class TargetSelectionHandler
{
    /// <summary>Collision category of the rays that check whether a target is visible.</summary>
    const uint SightCategory = 1u << 31;

    /// <summary>
    /// Every entity in `targets` other than the character itself needs a CombatTarget, and a
    /// LocalTransform if it passes the first filter, as both are read without a check. Health and
    /// TeamLink are optional.
    /// </summary>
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
        // Shrinks the pause to its first tick. With a pause from 100 to 130 and a turn at tick
        // 110, the end becomes 100, the check below fails, and a target is chosen in this same
        // tick.
        if (TurnsStick(character.CurrentInput))
            selected.PauseEnd = selected.PauseBegin;
        // Both ends belong to the pause, and an invalid tick at either end means there is none.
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
        // Stays null if teammates may be targeted or the character has no team, and a null team
        // switches the teammate check off.
        var ownTeam = avoidsTeam && world.TryGet(character.Entity, out TeamLink team) ? team.Team : Entity.Null;
        var sight = new CollisionFilter(SightCategory, preset.BlockSelectionMask);

        var winner = Entity.Null;
        var winnerFocus = Vector3.Zero;
        var bestScore = 0f;
        foreach (var entity in targets)
        {
            if (entity == character.Entity)
                continue;
            ref readonly var target = ref world.Get<CombatTarget>(entity);
            var isTeammate = !ownTeam.IsNull && world.TryGet(entity, out TeamLink other) && other.Team == ownTeam;
            var isDead = world.TryGet(entity, out Health health) && health.IsDead;
            if (target.TargetDisabled || isTeammate || isDead)
                continue;
            var position = world.Get<LocalTransform>(entity).Position;
            var focus = position + target.FocusOffset;
            if (!view.IsInRange(focus, position.Y - character.Transform.Position.Y))
                continue;
            // A ray that hits nothing counts as a clear view, so a target without a matching
            // collider can still be chosen.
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
            // The bonuses go only to candidates that already score above 0, so they cannot make a
            // rejected one win. KeepWeight steadies the choice: with a weight of 0.2, a current
            // target at 0.5 reaches 0.7 and beats a new one at 0.6.
            var score = target.PriorityCoefficient * view.Score(focus);
            if (score > 0 && entity == selected.Entity && view.MayMean(focus))
                score += preset.KeepWeight;
            if (score > 0 && view.IsAhead(focus))
                score += preset.AheadWeight;
            // Since bestScore starts at 0, a score of 0 or less never wins. The negated comparison
            // also skips NaN.
            if (!(bestScore < score))
                continue;
            winner = entity;
            winnerFocus = focus;
            bestScore = score;
        }
        // Without a winner this clears the entity and both positions, while MarkType keeps its
        // last value.
        selected.Entity = winner;
        selected.FocusPosition = winnerFocus;
        selected.Position = winnerFocus;
        if (!winner.IsNull)
            selected.MarkType = GetMarkType(
                Vector3.DistanceSquared(view.Origin, winnerFocus),
                item,
                character.OverrideTargetComponent,
                items,
                presets
            );
    }

    /// <summary>Whether the player pushes the stick elsewhere than in the last tick, and so may mean another
    /// target.</summary>
    static bool TurnsStick(in CurrentInput input)
    {
        // The 0.9 is the cosine of about 26 degrees, so smaller turns are ignored. Pushing the
        // stick from rest counts as a turn, because both sides are then 0; letting go does not.
        var (now, before) = (input.Value.Direction, input.PervInput.Direction);
        return now != default && Vector2.Dot(now, before) <= 0.9f * now.Length() * before.Length();
    }

    /// <summary>While the selection is paused, the target stays selected, and its position is updated.</summary>
    static void Follow(World world, ref SelectedTarget selected)
    {
        // A target that no longer exists resets the whole component, pause included. One that is
        // merely disabled stays selected at its last known position.
        if (!world.Exists(selected.Entity))
            selected = default;
        else if (
            world.TryGet(selected.Entity, out CombatTarget target)
            && !target.TargetDisabled
            && world.TryGet(selected.Entity, out LocalTransform transform)
        )
            selected.FocusPosition = selected.Position = transform.Position + target.FocusOffset;
    }

    /// <summary>Returns the preset of the override if there is one, else that of the held item, else the
    /// default.</summary>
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

    /// <summary>Returns the mark with the largest minimum distance that the target exceeds.</summary>
    /// <param name="range">Squared distance to the target.</param>
    public static MarkType GetMarkType(
        float range,
        ItemType itemType,
        in OverrideTargetComponent overrideTarget,
        in ItemCommonDataTable table,
        in TargetSelectionPresetSingleton presets
    )
    {
        // Without a hash or distance data for it, no mark is shown.
        if (
            !TryGetHash(itemType, overrideTarget, table, out var hash)
            || !presets.TryGetMarkDistanceData(hash, out var index)
        )
            return MarkType.None;
        var marks = presets.GetMarkDistanceDataBlob(index);
        // Relies on the marks being sorted by rising minimum distance. With minimums 0, 5 and 10
        // and a distance of 7, range is 49: 100 is not below it, 25 is, so the second mark is
        // returned.
        for (var i = marks.Length - 1; i >= 0; i--)
            if (marks[i].MinDistanceToShow * marks[i].MinDistanceToShow < range)
                return marks[i].MarkType;
        return MarkType.None;
    }

    /// <summary>
    /// An item whose hash is 0 counts as having no preset, whereas the hash of an override is
    /// passed on unchecked.
    /// </summary>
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
