using Engine.Rendering;
using Engine.Scenes.Authored;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.LevelManagement.Authoring;

/// <summary>Makes an object a spawn point, whose forward is the direction that characters face. The value is the
/// point's name, or just <c>true</c>.</summary>
sealed class SpawnTrait : SceneTrait
{
    public override void Build(AuthoredObject target, JToken value)
    {
        LevelPlan.Of(target).AddPoint(target, value.Type == JTokenType.Boolean ? "" : target.Read<string>(value));
        target.Add(new SpawnPointSetup());
    }
}

/// <summary>Makes the spawn points among an object's parts a set. The sets are used one after the other, in the order
/// in which they are written.</summary>
sealed class SpawnSetTrait : SceneTrait<SpawnSetTrait.Data>
{
    public sealed class Data
    {
        /// <summary>Seconds of play after which the next set is used; 0 means never.</summary>
        public float MatchTime { get; set; }

        /// <summary>A spawn point is skipped if another character is nearer than this.</summary>
        public float Block { get; set; } = 4;
        public SpawnPointStrategy Fallback { get; set; } = SpawnPointStrategy.FarPoint;

        /// <summary>Weights for choosing a spawn point far from the place of death, and far from others.</summary>
        public float DeathWeight { get; set; } = 0.3f;
        public float EnemyWeight { get; set; } = 0.7f;
    }

    public override int Order => -10;

    protected override void Build(AuthoredObject target, Data value) => LevelPlan.Of(target).AddSet(target, value);
}

/// <summary>Makes an object a gate of a race. The gates must be passed in the order in which they are written; the
/// first stands at the start. Spawn points among its parts are for players who have passed this gate last.</summary>
sealed class CheckpointTrait : SceneTrait<CheckpointTrait.Data>
{
    public sealed class Data
    {
        public Vector3 Size { get; set; } = new(10, 8, 1.5f);
        public int Score { get; set; } = 1;
    }

    public override int Order => -10;

    protected override void Build(AuthoredObject target, Data value)
    {
        var trigger = target.AddTrigger(value.Size);
        var name = LevelPlan.Of(target).AddCheckpoint(target, trigger);
        target.World.Add(trigger, new RaceCheckpoint { Name = name, Score = value.Score });
    }
}

/// <summary>Settings of the race that consists of the level's gates.</summary>
sealed class RaceTrait : SceneTrait<RaceTrait.Data>
{
    public sealed class Data
    {
        public int Laps { get; set; } = 1;
        public float TimeToChangeColor { get; set; } = 0.8f;
        public ImpactEffectActionPreset PassEffect { get; set; } = AtChest("Checkpoint");
        public ImpactEffectActionPreset FinishEffect { get; set; } = AtChest("Finish");

        static ImpactEffectActionPreset AtChest(string effect) =>
            new() { PresetId = Hash128.Of(effect), PositionOffset = Vector3.UnitY };
    }

    protected override void Build(AuthoredObject target, Data value) => LevelPlan.Of(target).Race = value;
}

/// <summary>Sets the bounds of the level and their deadly faces, for levels where the calculated bounds don't
/// fit.</summary>
sealed class BoundsTrait : SceneTrait<BoundsTrait.Data>
{
    [Flags]
    public enum Face
    {
        None,
        Left = 1,
        Right = 2,
        Top = 4,
        Bottom = 8,
        Front = 16,
        Back = 32,
    }

    public sealed class Data
    {
        public Vector3 Min { get; set; }
        public Vector3 Max { get; set; }
        public Face Kill { get; set; } = Face.Left | Face.Right | Face.Bottom | Face.Front | Face.Back;
        public int DeathInfoIndex { get; set; } = -1;
    }

    protected override void Build(AuthoredObject target, Data value)
    {
        target.Add(
            new LevelBoundsBox
            {
                Min = value.Min,
                Max = value.Max,
                DeathInfoIndex = value.DeathInfoIndex,
            }
        );
        target.Add(
            new OutOfBoundsKill
            {
                KillLeft = value.Kill.HasFlag(Face.Left),
                KillRight = value.Kill.HasFlag(Face.Right),
                KillTop = value.Kill.HasFlag(Face.Top),
                KillBottom = value.Kill.HasFlag(Face.Bottom),
                KillFront = value.Kill.HasFlag(Face.Front),
                KillBack = value.Kill.HasFlag(Face.Back),
            }
        );
    }
}

/// <summary>Adds a zone around the object, aligned with the axes of the level. Heroes inside it see each other's
/// outlines, even through walls.</summary>
sealed class OutlineTrait : SceneTrait<OutlineTrait.Data>
{
    public sealed class Data
    {
        public Vector3 Size { get; set; } = new(10);
        public Color Color { get; set; } = Color.White;
    }

    protected override void Build(AuthoredObject target, Data value) =>
        target.Add(
            new AreaOutlineZone
            {
                Bound = new BoundCollider
                {
                    Min = target.Transform.Position - value.Size / 2,
                    Max = target.Transform.Position + value.Size / 2,
                },
                Color = value.Color,
            }
        );
}

/// <summary>Adds the camera that shows the level whenever no hero is followed, as after a round. The value is the field
/// of view in degrees.</summary>
sealed class CameraTrait : SceneTrait<float>
{
    protected override void Build(AuthoredObject target, float value)
    {
        target.Add(new FixedCameraPosition());
        target.Add(new CustomCameraFov { Value = value });
    }
}

/// <summary>Sets the colours of the level's shadows, from full shade to full light, instead of the sun's plain
/// shade.</summary>
sealed class ShadowColorsTrait : SceneTrait<Color[]>
{
    protected override void Build(AuthoredObject target, Color[] value) =>
        target.World.Add(target.Scene, new ShadowColors(value));
}
