using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Succeeds when at least `Others` other characters are within `Radius`.</summary>
public sealed class IsInCrowd : ConditionalBase
{
    public int Others = 3;
    public float Radius = 3;

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        var near = 0;
        foreach (var (entity, position) in Btm.CharacterPositions)
            if (entity != OurEntity && Vector3.DistanceSquared(ours, position) < Radius * Radius)
                near++;
        return Result(near >= Others);
    }
}

/// <summary>Chooses a random item or spawn point that is not near.</summary>
public sealed class SomewhereElse : ConditionalBase
{
    public float MinDistance = 8;
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        var wantsToy = !Btm.CharacterHoldPickup.GetValueOrDefault(OurEntity);
        return Result(wantsToy && Choose(ours, Btm.DispenserPositions) || Choose(ours, Btm.SpawnPositions));
    }

    bool Choose(Vector3 ours, Dictionary<Entity, Vector3> candidates)
    {
        // Each candidate replaces the one before with a probability that makes all equally likely.
        var seen = 0;
        foreach (var (entity, position) in candidates)
            if (Vector3.Distance(ours, position) >= MinDistance && Btm.Random.NextInt(++seen) == 0)
                target.Value = entity;
        return seen > 0;
    }
}

public sealed class SwitchWithinSight : WithinSightBase
{
    protected override Dictionary<Entity, Vector3> GetAllPositions() => Btm.SwitchPositions;
}

/// <summary>Turns to a target, and then holds the attack button for a while.</summary>
public sealed class Strike : ActionBase
{
    const float TurnTime = 0.15f;

    public SharedEntity target = new();

    /// <summary>Seconds; holding the button long makes a charged attack.</summary>
    public float Hold = 0.1f;

    float _start;

    protected override void OnStart() => _start = Btm.Time;

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours) || !Btm.AllPositions.TryGetValue(target.Value, out var theirs))
            return TaskStatus.Failure;
        var time = Btm.Time - _start;
        var isOver = time >= TurnTime + Hold;
        var input = new Input { Direction = Steering.Direction(ours, theirs) };
        input.SetButton(Buttons.Tap, time >= TurnTime && !isOver);
        Btm.SetInput(OurEntity, input, HighInputPriority);
        return isOver ? TaskStatus.Success : TaskStatus.Running;
    }
}

/// <summary>Slides aside from a target: to the right, or to the left if no ground is there.</summary>
public sealed class SlideAside : ActionBase
{
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours) || !Btm.AllPositions.TryGetValue(target.Value, out var theirs))
            return TaskStatus.Failure;
        var ahead = Steering.Direction(ours, theirs);
        var aside = new Vector2(ahead.Y, -ahead.X);
        var end = ours + new Vector3(aside.X, 0, aside.Y) * Btm.DiveLength;
        if (!Btm.Ground.Sample(end, PathfindingConstants.NavMeshSampleCheckDiveIntoAbyssDistance))
            aside = -aside;
        var input = new Input { Direction = aside };
        input.SetButton(Buttons.Slide, true);
        Btm.SetInput(OurEntity, input, HighInputPriority);
        return TaskStatus.Success;
    }
}
