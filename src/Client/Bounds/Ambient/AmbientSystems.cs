/*
 * Gives ambient sounds their emitters, then sets them by the hero's position. The first system
 * handles sounds without a ReleaseObjectComponent. The second runs after it, picks one value from
 * the zones and passes it to every AmbientSound.
 */
using Pexa.Common.Audio;
using Pexa.Common.Base;

namespace Pexa.Client.Bounds.Ambient;

/// <summary>Starts the ambient sounds of a new level.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AmbientSoundInitSystem : SystemBase
{
    Query _silent = null!;

    protected override void OnCreate()
    {
        Require<SoundServiceSingletonStorage>();
        Require<SceneStageLink>();
        Require(_silent = Query().All<AmbientSound>().Absent<ReleaseObjectComponent>(), nameof(AmbientSound));
    }

    protected override void OnUpdate()
    {
        // The loop walks a copy because AddEmitter works on the same entities that the query
        // selects.
        using var silent = _silent.Copy();
        foreach (var entity in silent)
        {
            var ambience = World.Get<AmbientSound>(entity);
            ambience.EventEmitter = World.AddEmitter(entity, ambience.Sound);
        }
    }
}

/// <summary>Sets the ambient sounds by the zone that the local hero is in. Without a hero they stay as they
/// are.</summary>
[InGroup<PresentationGroup>]
[After<AmbientSoundInitSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class AmbientZoneSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<AmbientSound>();
        Require<AmbientZone>();
    }

    protected override void OnUpdate()
    {
        if (!World.TryGet(World.Query<LocalTransform, PlayerLink, OwnedLocally>().First, out LocalTransform hero))
            return;
        var zones = Query<AmbientZone>();
        // Outside all bounds the first zone's OuterValue counts. Where bounds overlap, the last
        // zone in query order wins: with inner values 1, then 2, and the hero in both, the sounds
        // get 2.
        var value = World.Get<AmbientZone>(zones.First).OuterValue;
        foreach (var row in zones)
            if (row.Get<AmbientZone>().Bound.IsInside(hero.Position))
                value = row.Get<AmbientZone>().InnerValue;
        foreach (var row in Query<AmbientSound>())
            row.Get<AmbientSound>().SetEvent(value);
    }
}
