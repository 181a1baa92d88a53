namespace Pexa.Common.Combat.Shake.Components;

public static class WorldImpulses
{
    /// <summary>Shakes all cameras nearby, if the preset asks for it. A client shakes at once, and not only when the
    /// server's impulse arrives.</summary>
    public static void Raise(
        this in ShakePresetStorageSingleton storage,
        World world,
        CommandBuffer commands,
        in ShakePresetBlob preset,
        in LocalTransform transform,
        in WorldImpulse impulse
    )
    {
        if (!preset.EnableWorldImpulse || storage.WorldImpulseEntity.IsNull)
            return;
        var entity = commands.Instantiate(storage.WorldImpulseEntity);
        commands.Add(entity, transform);
        commands.Add(entity, impulse);
    }
}

/// <summary>Removes the impulses that are over.</summary>
[InGroup<PredictedFixedStepGroup>(Last = true)]
[RunsIn(WorldKind.Server | WorldKind.Local)]
public sealed class WorldImpulseEndSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<WorldImpulse>();
        Require<WorldContext>();
    }

    protected override void OnUpdate()
    {
        var tick = World.Singleton<WorldContext>().CurrentTick;
        using var commands = World.NewCommands();
        foreach (var row in Query<WorldImpulse>())
            if (tick.IsNewerThan(row.Get<WorldImpulse>().EndTick))
                commands.Destroy(row.Entity);
        commands.Playback();
    }
}
