using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Succeeds when the bot has had no input for a while.</summary>
public sealed class NoInputForTime : ConditionalBase
{
    /// <summary>Seconds.</summary>
    public float TimeOffset = 5;

    protected override TaskStatus DoTaskUpdate() =>
        Result(!Btm.LastTimeInput.TryGetValue(OurEntity, out var last) || last <= Btm.Time - TimeOffset);
}

/// <summary>Succeeds when the bot holds an item.</summary>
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

/// <summary>Succeeds when the bot is on the ground and not about to jump.</summary>
public sealed class IsAtLeisure : ConditionalBase
{
    protected override TaskStatus DoTaskUpdate() =>
        Result(Btm.Time >= Bot.BusyUntil && Btm.CharacterMotions.GetValueOrDefault(OurEntity).IsGrounded);
}

public sealed class IsBeforeStart : ConditionalBase
{
    protected override TaskStatus DoTaskUpdate() => Result(Btm.IsBeforeStart);
}

/// <summary>Releases stick and buttons for this turn.</summary>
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

/// <summary>Succeeds when the target is a bot, too.</summary>
public sealed class IsBot : ConditionalBase
{
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        foreach (var bot in Btm.ActiveBehaviors)
            if (bot.CharacterEntity == target.Value)
                return Result(bot.IsActive);
        return TaskStatus.Failure;
    }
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

/// <summary>Chooses the character that a developer is inspecting.</summary>
public sealed class DebugTarget : ActionBase
{
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        target.Value = Btm.DebugEntity;
        return TaskStatus.Success;
    }
}

/// <summary>Stands still for a moment, as if thinking. In the air the task ends at once, because there the bot has to
/// steer.</summary>
public sealed class Hesitate : ActionBase
{
    /// <summary>Average duration in seconds; the actual one is up to half shorter or longer.</summary>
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

/// <summary>Succeeds with a probability of `Percent`.</summary>
public sealed class Chance : ConditionalBase
{
    public float Percent = 50;

    protected override TaskStatus DoTaskUpdate() => Result(Btm.Random.NextFloat() * 100 < Percent);
}

/// <summary>Succeeds at most once in a while, so that the tasks after it run now and then.</summary>
public sealed class EverySoOften : ConditionalBase
{
    /// <summary>Average interval in seconds; the actual one is up to half shorter or longer.</summary>
    public float Seconds = 1;

    /// <summary>Seconds from the start of the round in which it does not succeed.</summary>
    public float NotInTheFirst;

    /// <summary>If the task hasn't run for this many seconds, its interval starts again at a random point. Otherwise
    /// all bots would act at once when the round starts.</summary>
    const float LongestPause = 2;

    float _next,
        _lastAsked = float.NegativeInfinity;

    protected override TaskStatus DoTaskUpdate()
    {
        if (Btm.Time - _lastAsked > LongestPause)
            _next = Btm.Time + Seconds * Btm.Random.NextFloat() + (float.IsFinite(_lastAsked) ? 0 : NotInTheFirst);
        _lastAsked = Btm.Time;
        if (Btm.Time < _next)
            return TaskStatus.Failure;
        _next = Btm.Time + Seconds * Btm.Random.NextFloat(0.5f, 1.5f);
        return TaskStatus.Success;
    }
}
