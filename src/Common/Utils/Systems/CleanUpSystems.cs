using Engine.Scenes;

namespace Pexa.Common.Utils.Systems;

/// <summary>Makes each scene an owner of entities, so that those registered with it are destroyed with it.</summary>
[InGroup<SimulationGroup>(First = true)]
[Before<AddCleanUpBufferSystem>]
public sealed class AddCleanUpBufferToSceneEntity : SystemBase
{
    Query _scenes = null!;

    protected override void OnCreate() =>
        Require(_scenes = Query().All<SceneReference>().Absent<WithCleanUpBuffer>().IncludeDisabled(), "a new scene");

    protected override void OnUpdate()
    {
        using var found = _scenes.Copy();
        foreach (var scene in found)
            World.Add<WithCleanUpBuffer>(scene);
    }
}

[InGroup<SimulationGroup>(First = true)]
public sealed class AddCleanUpBufferSystem : SystemBase
{
    Query _owners = null!;

    protected override void OnCreate() =>
        Require(_owners = Query().All<WithCleanUpBuffer>().Absent<CleanUpBuffer>(), "a new owner");

    protected override void OnUpdate()
    {
        using var found = _owners.Copy();
        foreach (var owner in found)
            World.AddBuffer<CleanUpBuffer>(owner);
    }
}

/// <summary>Destroys the entities of owners that no longer exist. If they own others in turn, these are destroyed in
/// the next update.</summary>
[InGroup<LateSimulationGroup>(Last = true)]
public sealed class PerformCleanUpBufferSystem : SystemBase
{
    Query _gone = null!;

    protected override void OnCreate() =>
        Require(_gone = Query().All<CleanUpBuffer>().Absent<WithCleanUpBuffer>(), "an owner that is gone");

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in _gone)
        {
            foreach (var owned in row.Buffer<CleanUpBuffer>())
                commands.Destroy(owned.Entity);
            commands.Remove<CleanUpBuffer>(row.Entity);
        }
        commands.Playback();
    }
}
