using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>The bot has done nothing for a while.</summary>
public sealed class NoInputForTime : ConditionalBase
{
    /// <summary>Seconds.</summary>
    public float TimeOffset = 5;

    protected override TaskStatus DoTaskUpdate() =>
        Result(!Btm.LastTimeInput.TryGetValue(OurEntity, out var last) || last <= Btm.Time - TimeOffset);
}

/// <summary>The bot has something in its hand.</summary>
public sealed class PickUpHolding : ConditionalBase
{
    protected override TaskStatus DoTaskUpdate() =>
        Result(Btm.CharacterHoldPickup.TryGetValue(OurEntity, out var holds) && holds);
}

public sealed class IsGameMode : ConditionalBase
{
    public GameMode DesiredGameMode;

    protected override TaskStatus DoTaskUpdate() => Result(DesiredGameMode == Btm.CurrentGameMode);
}

/// <summary>The bot has ground under its feet, and no jump just ahead.</summary>
public sealed class IsAtLeisure : ConditionalBase
{
    protected override TaskStatus DoTaskUpdate() =>
        Result(Btm.Time >= Bot.BusyUntil && Btm.CharacterMotions.GetValueOrDefault(OurEntity).IsGrounded);
}

public sealed class IsBeforeStart : ConditionalBase
{
    protected override TaskStatus DoTaskUpdate() => Result(Btm.IsBeforeStart);
}

/// <summary>Stands, and begins any of the taunts on its wheel.</summary>
public sealed class Taunt : ActionBase
{
    protected override TaskStatus DoTaskUpdate()
    {
        Move(Vector2.Zero, HighInputPriority);
        Btm.Taunts[OurEntity] = (sbyte)Btm.Random.NextInt(WheelSlot.MaxSlots);
        return TaskStatus.Success;
    }
}

/// <summary>Lets go of stick and buttons for this turn.</summary>
public sealed class StandStill : ActionBase
{
    protected override TaskStatus DoTaskUpdate()
    {
        Move(Vector2.Zero, LowInputPriority);
        return TaskStatus.Success;
    }
}

public sealed class IsSkillLevel : ConditionalBase
{
    public SkillLevel DesiredSkillLevel;

    protected override TaskStatus DoTaskUpdate() =>
        Result(Btm.SkillLevels.GetValueOrDefault(OurEntity, SkillLevel.Weak) == DesiredSkillLevel);
}

public sealed class ResetTarget : ActionBase
{
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        target.Value = Entity.Null;
        return TaskStatus.Success;
    }
}

/// <summary>Goes for what a developer is looking at.</summary>
public sealed class DebugTarget : ActionBase
{
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        target.Value = Btm.DebugEntity;
        return TaskStatus.Success;
    }
}

/// <summary>Stands still and thinks. Not in the air: there it would be too late.</summary>
public sealed class Hesitate : ActionBase
{
    /// <summary>Seconds, give or take a half.</summary>
    public float Seconds = 0.5f;

    float _end;

    protected override void OnStart() => _end = Btm.Time + Seconds * Btm.Random.NextFloat(0.5f, 1.5f);

    protected override TaskStatus DoTaskUpdate()
    {
        if (Btm.Time >= _end || Btm.CharacterMotions.TryGetValue(OurEntity, out var motion) && !motion.IsGrounded)
            return TaskStatus.Success;
        Move(Vector2.Zero, MediumInputPriority);
        return TaskStatus.Running;
    }
}

/// <summary>Holds so often out of a hundred times.</summary>
public sealed class Chance : ConditionalBase
{
    public float Percent = 50;

    protected override TaskStatus DoTaskUpdate() => Result(Btm.Random.NextFloat() * 100 < Percent);
}

/// <summary>Holds at most once in a while: what follows it is done now and then.</summary>
public sealed class EverySoOften : ConditionalBase
{
    /// <summary>Seconds, give or take a half.</summary>
    public float Seconds = 1;

    /// <summary>Not asked for so many seconds, it begins anew: else all bots would act at once when the round starts.</summary>
    const float LongestPause = 2;

    float _next,
        _lastAsked = float.NegativeInfinity;

    protected override TaskStatus DoTaskUpdate()
    {
        if (Btm.Time - _lastAsked > LongestPause)
            _next = Btm.Time + Seconds * Btm.Random.NextFloat();
        _lastAsked = Btm.Time;
        if (Btm.Time < _next)
            return TaskStatus.Failure;
        _next = Btm.Time + Seconds * Btm.Random.NextFloat(0.5f, 1.5f);
        return TaskStatus.Success;
    }
}
