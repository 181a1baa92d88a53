using Engine.Scenes;
using Engine.Scenes.Authored;

namespace Pexa.Common.LevelManagement.Authoring;

/// <summary>Collects the parts of a level that belong together: spawn points in their sets, and the checkpoints of a
/// race, in the order in which they are written.</summary>
sealed class LevelPlan
{
    public sealed class Group
    {
        public SpawnSetTrait.Data Settings = new();
        public readonly List<SpawnPoint> Points = [];
    }

    /// <summary>Metres between the solid parts of a level and its bounds; characters who leave the bounds
    /// die.</summary>
    const float AirBelow = 10,
        AirBeside = 40,
        AirAbove = 60;

    /// <summary>Sideways offsets of the spawn points at a checkpoint's gate for which the level defines none.</summary>
    static readonly float[] PointsOfGate = [0, -1.3f, 1.3f, -2.6f, 2.6f];

    readonly Group _start = new();
    readonly List<Group> _later = [];
    readonly Dictionary<AuthoredObject, Group> _groups = [];
    readonly List<(FixedString32 name, AuthoredObject gate)> _checkpoints = [];
    readonly Dictionary<AuthoredObject, Entity> _triggers = [];
    World _world = null!;
    Entity _scene;

    public RaceTrait.Data Race = new();

    public static LevelPlan Of(AuthoredObject target)
    {
        var plan = target.Collect<LevelPlan>(plan => plan.Finish());
        plan._world = target.World;
        plan._scene = target.Scene;
        return plan;
    }

    public void AddSet(AuthoredObject target, SpawnSetTrait.Data settings)
    {
        // The first set that the level describes is the one that it starts with.
        var group = _groups.Count == 0 && _start.Points.Count == 0 ? _start : new Group();
        group.Settings = settings;
        _groups[target] = group;
        if (group != _start)
            _later.Add(group);
    }

    public void AddPoint(AuthoredObject target, string name)
    {
        var group = _start;
        for (var ancestor = target; ancestor != null; ancestor = ancestor.Parent)
            if (_groups.TryGetValue(ancestor, out var found))
            {
                group = found;
                break;
            }
        group.Points.Add(
            PointAt(target.Transform, name.Length > 0 ? name : $"{_groups.Count}.{group.Points.Count + 1}")
        );
    }

    /// <summary>Adds a checkpoint with its own set of spawn points. The first gate stands at the start, so its spawn
    /// points are those of the start.</summary>
    public FixedString32 AddCheckpoint(AuthoredObject target, Entity trigger)
    {
        _triggers[target] = trigger;
        FixedString32 name = target.Name ?? $"checkpoint {_checkpoints.Count + 1}";
        var group = _checkpoints.Count == 0 ? _start : new Group();
        if (group != _start)
            _later.Add(group);
        _groups[target] = group;
        _checkpoints.Add((name, target));
        return name;
    }

    public Entity CheckpointAround(AuthoredObject target)
    {
        for (var ancestor = target; ancestor != null; ancestor = ancestor.Parent)
            if (_triggers.TryGetValue(ancestor, out var trigger))
                return trigger;
        throw new ContentException("This is no part of a checkpoint.");
    }

    void Finish()
    {
        foreach (var (_, gate) in _checkpoints)
            if (_groups[gate].Points is { Count: 0 } points)
                foreach (var across in PointsOfGate)
                    points.Add(
                        PointAt(gate.Transform.Apply(LocalTransform.At(new Vector3(across, 0, 0))), $"{gate.Name}")
                    );
        if (_checkpoints.Count > 0)
            Create(
                new RaceCheckpointParent
                {
                    Data = new RaceCheckpointParentData
                    {
                        EntityToIndex = _checkpoints.Index().ToDictionary(gate => gate.Item.name, gate => gate.Index),
                    },
                    LapCount = Race.Laps,
                    TimeToChangeColor = Race.TimeToChangeColor,
                    OnCheckpointPassImpactEffect = Race.PassEffect,
                    OnFinishImpactEffect = Race.FinishEffect,
                }
            );
        if (_start.Points.Count == 0)
            return;

        SpawnPointSet[] sets =
        [
            .. _later
                .Prepend(_start)
                .Where(group => group.Points.Count > 0)
                .Select(group => new SpawnPointSet
                {
                    DistanceToEnemyToBlock = group.Settings.Block,
                    MatchTime = group.Settings.MatchTime,
                    FallbackStrategy = group.Settings.Fallback,
                    RespawnPoints = [.. group.Points],
                }),
        ];
        Create(
            new RespawnSystemPreset
            {
                SettingsRef = new SpawnPointSettings
                {
                    DistanceToDeathPointWeight = _start.Settings.DeathWeight,
                    DistanceToEnemyWeight = _start.Settings.EnemyWeight,
                    Sets = sets,
                    AllPoints = [.. sets.SelectMany(set => set.RespawnPoints)],
                },
            }
        );
        if (!_world.HasSingleton<LevelBoundsBox>())
            AddBounds();
    }

    /// <summary>Adds the bounds of the level: a box with some room around all solid parts. Whoever leaves it at the
    /// sides or below dies.</summary>
    void AddBounds()
    {
        var solid = Aabb.Empty;
        foreach (var row in _world.Query<PhysicsCollider, SceneTag>())
            if (row.Get<SceneTag>().SceneEntity == _scene && row.Get<PhysicsCollider>().Value is { } collider)
            {
                var transform = _world.WorldTransform(row.Entity);
                solid = solid.Including(collider.BoundsAt(transform.Rigid, transform.Scale));
            }
        var bounds = Create(
            new LevelBoundsBox
            {
                Min = solid.Min - new Vector3(AirBeside, AirBelow, AirBeside),
                Max = solid.Max + new Vector3(AirBeside, AirAbove, AirBeside),
                DeathInfoIndex = -1,
            }
        );
        _world.Add(
            bounds,
            new OutOfBoundsKill
            {
                KillLeft = true,
                KillRight = true,
                KillBottom = true,
                KillFront = true,
                KillBack = true,
            }
        );
    }

    Entity Create<T>(in T component)
        where T : IComponent
    {
        var entity = _world.Create(component);
        _world.Add(entity, new SceneTag(_scene));
        return entity;
    }

    static SpawnPoint PointAt(in LocalTransform transform, string name) =>
        new()
        {
            Position = transform.Position,
            Rotation = transform.Rotation,
            Name = name,
        };
}
