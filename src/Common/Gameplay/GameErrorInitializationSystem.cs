/*
 * Creates one entity with an ErrorEvent buffer when the system itself is created; updates have
 * nothing to do.
 */
namespace Pexa.Common.Gameplay;

/// <summary>Creates the world's list of errors.</summary>
[RunsIn(WorldKind.Server | WorldKind.Client | WorldKind.ThinClient)]
[InGroup<InitializationGroup>]
public sealed class GameErrorInitializationSystem : SystemBase
{
    protected override void OnCreate() => World.AddBuffer<ErrorEvent>(World.Create());

    protected override void OnUpdate() { }
}
