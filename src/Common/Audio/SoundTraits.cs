using Engine.Rendering;
using Engine.Scenes;
using Engine.Scenes.Authored;

namespace Pexa.Common.Audio;

/// <summary>Says which music loops play in which state of the match.</summary>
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
        target.World.Add(target.NewEntity(target.Transform), value.Bake());
}

/// <summary>Adds a looped sound that is heard everywhere in the level. The value is its path.</summary>
sealed class AmbienceTrait : SceneTrait<string>
{
    protected override void Build(AuthoredObject target, string value) =>
        target.World.Add(target.NewEntity(target.Transform), new AmbientSound { Sound = value });
}

/// <summary>Adds a spherical zone around the object, in which the parameter of the ambient sound is 1 instead of 0. The
/// value is the radius.</summary>
sealed class AmbientZoneTrait : SceneTrait<float>
{
    protected override void Build(AuthoredObject target, float value) =>
        target.Add(
            new AmbientZone
            {
                Bound = new BoundCollider
                {
                    Type = BoundColliderType.Sphere,
                    Min = target.Transform.Position,
                    Max = new Vector3(value),
                },
                InnerValue = 1,
            }
        );
}

/// <summary>Sets the surface type of all solid objects of a level, by the names of their materials; <c>*</c> stands for
/// all others.</summary>
sealed class SurfacesTrait : SceneTrait<Dictionary<string, SurfaceType>>
{
    protected override void Build(AuthoredObject target, Dictionary<string, SurfaceType> value) =>
        target.Afterwards(() =>
        {
            var world = target.World;
            using var solids = world.Query<PhysicsCollider, SceneTag>().Copy();
            foreach (var solid in solids)
            {
                if (
                    world.Get<SceneTag>(solid).SceneEntity != target.Scene
                    || MaterialOf(world, solid) is not { } material
                )
                    continue;
                if (value.TryGetValue(material, out var type) || value.TryGetValue("*", out type))
                    world.Add(solid, new Surface { Type = type });
            }
        });

    /// <summary>Returns the name of a solid object's material; if the object has several parts, that of the
    /// first.</summary>
    static string? MaterialOf(World world, Entity solid)
    {
        var parts = world.TryBuffer<ColliderKeyEntityPair>(solid);
        return world.TryGet(parts.IsEmpty ? solid : parts[0].Entity, out RenderMesh seen) ? seen.Material?.Name : null;
    }
}
