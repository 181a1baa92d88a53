/*
 * Two systems handle the start and end of a spline entity, and the components on it tell them
 * which stage it is in. Baked data without a `SplineComponent` means new; a `SplineComponent` and
 * the cleanup component without baked data mean orphaned.
 */
namespace Pexa.Common.Gameplay.Splines.Systems;

/// <summary>Creates the runtime form of a level's splines.</summary>
[InGroup<InitializationGroup>]
public sealed class SplineInitializationSystem : SystemBase
{
    Query _baked = null!;

    protected override void OnCreate() =>
        Require(_baked = Query().All<SplineBlobAssetComponent>().Absent<SplineComponent>().Simulated(), "a new spline");

    protected override void OnUpdate()
    {
        // Commands are collected and played back after the loop, so the set of entities does not
        // change while the query is being walked.
        using var commands = World.NewCommands();
        foreach (var row in _baked)
        {
            var blob = row.Get<SplineBlobAssetComponent>().Spline;
            // Adding this component takes the entity out of `_baked`, so it is converted once.
            commands.Add(row.Entity, new SplineComponent { Spline = NativeSplineBlob.CreateNativeSpline(blob) });
            // `SplineCleanupSystem` finds only entities that carry this component.
            commands.Add(row.Entity, new SplineBlobAssetReferenceCleanupComponent { Spline = blob });
        }
        commands.Playback();
    }
}

/// <summary>Removes what is left of splines whose level was unloaded.</summary>
[InGroup<InitializationGroup>]
public sealed class SplineCleanupSystem : SystemBase
{
    Query _orphaned = null!;

    protected override void OnCreate() =>
        Require(
            _orphaned = Query()
                .All<SplineComponent, SplineBlobAssetReferenceCleanupComponent>()
                .Absent<SplineBlobAssetComponent>(),
            "an orphaned spline"
        );

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in _orphaned)
        {
            commands.Remove<SplineComponent>(row.Entity);
            commands.Remove<SplineBlobAssetReferenceCleanupComponent>(row.Entity);
            commands.Destroy(row.Entity);
        }
        commands.Playback();
    }
}
