using Engine.Rendering;
using Engine.Scenes;
using Engine.Scenes.Authored;

namespace Pexa.Common.Audio;

/// <summary>Which loops play in which state of the match.</summary>
public sealed class MusicSnapshotsSettings
{
    public string MusicStateGlobalParam { get; init; } = "flow";
    public Dictionary<GameFlowState, string[]> GameFlowSnapshots { get; init; } = [];

    public LevelMusicFlowSnapshotComponent Bake()
    {
        string[] snapshots = [.. GameFlowSnapshots.Values.SelectMany(paths => paths).Distinct()];
        var states = Enum.GetValues<GameFlowState>()
            .Select(state =>
                GameFlowSnapshots.GetValueOrDefault(state, []).Select(path => Array.IndexOf(snapshots, path)).ToArray()
            );
        return new LevelMusicFlowSnapshotComponent
        {
            StateGlobalParamName = MusicStateGlobalParam,
            Data = new LevelMusicFlowSnapshotBlob([.. states], snapshots),
        };
    }
}

sealed class MusicTrait : SceneTrait<MusicSnapshotsSettings>
{
    protected override void Build(AuthoredObject target, MusicSnapshotsSettings value) =>
        target.World.Add(target.NewEntity(target.Place), value.Bake());
}

/// <summary>The path of a loop that is heard all over the level.</summary>
sealed class AmbienceTrait : SceneTrait<string>
{
    protected override void Build(AuthoredObject target, string value) =>
        target.World.Add(target.NewEntity(target.Place), new AmbientSound { Sound = value });
}

/// <summary>The radius of a ball around the object within which the ambience has its parameter at 1 in place of 0.</summary>
sealed class AmbientZoneTrait : SceneTrait<float>
{
    protected override void Build(AuthoredObject target, float value) =>
        target.Add(
            new AmbientZone
            {
                Bound = new BoundCollider
                {
                    Type = BoundColliderType.Sphere,
                    Min = target.Place.Position,
                    Max = new Vector3(value),
                },
                InnerValue = 1,
            }
        );
}

/// <summary>What all that is solid in the level is made of, by the names of its looks; <c>*</c> stands for the others.</summary>
sealed class SurfacesTrait : SceneTrait<Dictionary<string, SurfaceType>>
{
    protected override void Build(AuthoredObject target, Dictionary<string, SurfaceType> value) =>
        target.Afterwards(() =>
        {
            var world = target.World;
            using var solids = world.Query<PhysicsCollider, SceneTag>().Copy();
            foreach (var solid in solids)
            {
                if (world.Get<SceneTag>(solid).SceneEntity != target.Scene || LookOf(world, solid) is not { } look)
                    continue;
                if (value.TryGetValue(look, out var type) || value.TryGetValue("*", out type))
                    world.Add(solid, new Surface { Type = type });
            }
        });

    /// <summary>A body of several parts is what its first part is.</summary>
    static string? LookOf(World world, Entity solid)
    {
        var parts = world.TryBuffer<ColliderKeyEntityPair>(solid);
        return world.TryGet(parts.IsEmpty ? solid : parts[0].Entity, out RenderMesh seen) ? seen.Material?.Name : null;
    }
}
