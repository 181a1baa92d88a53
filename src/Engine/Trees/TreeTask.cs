namespace Engine.Trees;

/// <summary>A node of a <see cref="BehaviorTree"/>. Its public fields and properties are set by the tree's
/// file.</summary>
public abstract class TreeTask
{
    public BehaviorTree Tree { get; internal set; } = null!;
    public TaskStatus Status { get; private set; }

    /// <summary>Called once, when the whole tree has been built.</summary>
    protected internal virtual void OnAwake() { }

    /// <summary>Called each time the task is started.</summary>
    protected virtual void OnStart() { }

    protected abstract TaskStatus OnUpdate();

    /// <summary>Called when the task has finished, or is ended while it runs.</summary>
    protected virtual void OnEnd() { }

    internal TaskStatus Tick()
    {
        if (Status != TaskStatus.Running)
            OnStart();
        Status = OnUpdate();
        if (Status != TaskStatus.Running)
            OnEnd();
        return Status;
    }

    /// <summary>Ends the task if it is running.</summary>
    internal void Abort()
    {
        var wasRunning = Status == TaskStatus.Running;
        Status = TaskStatus.Inactive;
        if (wasRunning)
            OnEnd();
    }
}

/// <summary>Base of tasks that do something.</summary>
public abstract class ActionTask : TreeTask;

/// <summary>Base of tasks that check a condition.</summary>
public abstract class ConditionalTask : TreeTask;
