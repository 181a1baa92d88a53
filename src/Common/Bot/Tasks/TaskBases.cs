using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks.Base;

/// <summary>A target that tasks pass on to each other.</summary>
public sealed class SharedEntity : SharedVariable<Entity>;

/// <summary>Base of the tasks in which a bot does something. They fail while the bot may not act.</summary>
public abstract class ActionBase : ActionTask
{
    public const int LowInputPriority = 0,
        MediumInputPriority = 1,
        HighInputPriority = 2;

    BotMind _mind = null!;

    protected BehaviorTreeManager Btm => _mind.Manager;
    protected BotId Bot => _mind.Bot;
    protected bool IsOurEntityValid => Bot.IsActive;
    protected Entity OurEntity => Bot.CharacterEntity;

    protected override void OnAwake() => _mind = (BotMind)Tree.Owner;

    protected sealed override TaskStatus OnUpdate() => IsOurEntityValid ? DoTaskUpdate() : TaskStatus.Failure;

    protected abstract TaskStatus DoTaskUpdate();

    protected bool TryGetOurPosition(out Vector3 position) =>
        Btm.CharacterPositions.TryGetValue(OurEntity, out position);

    protected void Move(Vector2 direction, int priority) =>
        Btm.SetInput(OurEntity, new Common.Input.Input { Direction = direction }, priority);
}

/// <summary>Base of the tasks that check a condition. They fail while the bot may not act.</summary>
public abstract class ConditionalBase : ConditionalTask
{
    BotMind _mind = null!;

    protected BehaviorTreeManager Btm => _mind.Manager;
    protected BotId Bot => _mind.Bot;
    protected bool IsOurEntityValid => Bot.IsActive;
    protected Entity OurEntity => Bot.CharacterEntity;

    protected override void OnAwake() => _mind = (BotMind)Tree.Owner;

    protected sealed override TaskStatus OnUpdate() => IsOurEntityValid ? DoTaskUpdate() : TaskStatus.Failure;

    protected abstract TaskStatus DoTaskUpdate();

    protected bool TryGetOurPosition(out Vector3 position) =>
        Btm.CharacterPositions.TryGetValue(OurEntity, out position);

    protected static TaskStatus Result(bool isSo) => isSo ? TaskStatus.Success : TaskStatus.Failure;

    /// <summary>Whether a character is in the bot's team. False if one of the two is not in the snapshot.</summary>
    protected bool IsTeammate(Entity target) =>
        Btm.CharacterToTeam.TryGetValue(target, out var team)
        && Btm.CharacterToTeam.TryGetValue(OurEntity, out var ours)
        && team == ours;
}
