/*
 * Outlines the characters that stand in the same area as the local hero. Temporary marks first
 * become AreaOutlineZone entities with an end tick, then the areas are checked against the
 * characters' positions, and last the expired areas are destroyed. The systems share no fields and
 * work together through these components, timed by the server tick. Their order lets a new area
 * take effect in the update that creates it.
 */
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Bounds.Outline;

/// <summary>Turns temporary outline zones, which effects leave in the level, into areas that end after their
/// time.</summary>
[InGroup<PresentationGroup>]
[Before<CheckOutlineArea>]
[RunsIn(WorldKind.Client)]
public sealed class TemporaryOutlineAreaSpawner : SystemBase
{
    Query _marks = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<NetworkTime>();
        Require(_marks = Query().All<TemporaryOutlineZone, LocalTransform>(), nameof(TemporaryOutlineZone));
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        var rate = World.Singleton<WorldContext>().SimulationTickRate;
        using var commands = World.NewCommands();
        foreach (var row in _marks)
        {
            var mark = row.Get<TemporaryOutlineZone>();
            // The bound is placed only here. The new area gets no transform, so it doesn't follow
            // the mark's entity afterwards.
            mark.Bound.MoveToPosition(row.Get<LocalTransform>().Position);
            var area = commands.Create(new AreaOutlineZone { Bound = mark.Bound, Color = mark.Color });
            commands.Add(area, new ZoneDestroyTag { EndTick = now.Add(TimeExtensions.TicksByRate(mark.Time, rate)) });
            // Without this the mark would match again and create another area in each update. The
            // entity itself stays.
            commands.Remove<TemporaryOutlineZone>(row.Entity);
        }
        commands.Playback();
    }
}

/// <summary>Outlines all characters that share an area with the local player's hero, and the hero too.</summary>
[InGroup<PresentationGroup>]
[Before<Camera.CameraLookAtTargetHighlightingSystem>]
[RunsIn(WorldKind.Client)]
public sealed class CheckOutlineArea : SystemBase
{
    Query _own = null!,
        _others = null!,
        _areas = null!;

    protected override void OnCreate()
    {
        _own = Query().All<AreaOutlineComponent, OwnedLocally, LocalTransform>();
        _others = Query().All<AreaOutlineComponent, LocalTransform>().None<OwnedLocally>();
        Require<NetworkTime>();
        Require(_areas = Query<AreaOutlineZone>(), nameof(AreaOutlineZone));
    }

    protected override void OnUpdate()
    {
        var hero = Entity.Null;
        foreach (var row in _own)
            hero = row.Entity;
        // The system requires areas but no hero, so this case can occur. Outlines then keep their
        // last tick and colour.
        if (hero.IsNull)
            return;
        var position = World.Get<LocalTransform>(hero).Position;
        var now = World.Singleton<NetworkTime>().ServerTick;
        foreach (var row in _areas)
        {
            ref readonly var area = ref row.Get<AreaOutlineZone>();
            if (!area.Bound.IsInside(position))
                continue;
            // A hero in several areas is marked once for each, and the colour of the last one
            // stays.
            Mark(ref World.Get<AreaOutlineComponent>(hero), area);
            foreach (var other in _others)
                if (area.Bound.IsInside(other.Get<LocalTransform>().Position))
                    Mark(ref other.Get<AreaOutlineComponent>(), area);
        }

        // Nothing here clears an outline. When a character no longer shares an area with the hero,
        // its LastTick just stops advancing.
        void Mark(ref AreaOutlineComponent outline, in AreaOutlineZone area)
        {
            outline.LastTick = now;
            outline.Color = area.Color;
        }
    }
}

/// <summary>
/// Destroys areas whose end tick has passed. Areas without a ZoneDestroyTag are not touched.
/// </summary>
[InGroup<PresentationGroup>]
[After<CheckOutlineArea>]
[RunsIn(WorldKind.Client)]
public sealed class TemporaryAreaDestroyer : SystemBase
{
    Query _areas = null!;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require(_areas = Query<ZoneDestroyTag>(), nameof(ZoneDestroyTag));
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        using var commands = World.NewCommands();
        // The end tick itself still belongs to the area: with EndTick 160 it is kept at tick 160
        // and destroyed at 161. An invalid tick on either side keeps it.
        foreach (var row in _areas)
            if (row.Get<ZoneDestroyTag>().EndTick is { IsValid: true } end && now.IsValid && now.IsNewerThan(end))
                commands.Destroy(row.Entity);
        commands.Playback();
    }
}
