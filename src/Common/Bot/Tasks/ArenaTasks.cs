using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>So many others, or more, are near.</summary>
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

/// <summary>Chooses any toy or spawn point that is not near.</summary>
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

    bool Choose(Vector3 ours, Dictionary<Entity, Vector3> places)
    {
        // Each takes the place of the one before with a chance that leaves all equally likely.
        var seen = 0;
        foreach (var (entity, position) in places)
            if (Vector3.Distance(ours, position) >= MinDistance && Btm.Random.NextInt(++seen) == 0)
                target.Value = entity;
        return seen > 0;
    }
}

public sealed class SwitchWithinSight : WithinSightBase
{
    protected override Dictionary<Entity, Vector3> GetAllPositions() => Btm.SwitchPositions;
}

/// <summary>Turns to a target, and holds the attack button for a while.</summary>
public sealed class Strike : ActionBase
{
    const float TurnTime = 0.15f;

    public SharedEntity target = new();

    /// <summary>Seconds; a long hold winds up a great blow.</summary>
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
