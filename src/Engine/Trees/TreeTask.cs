namespace Engine.Trees;

/// <summary>A node of a <see cref="BehaviorTree"/>. Its public fields and properties are set by the tree's file.</summary>
public abstract class TreeTask
{
    public BehaviorTree Tree { get; internal set; } = null!;
    public TaskStatus Status { get; private set; }

    /// <summary>Once, when the whole tree is there.</summary>
    protected internal virtual void OnAwake() { }

    /// <summary>Each time the task is entered.</summary>
    protected virtual void OnStart() { }

    protected abstract TaskStatus OnUpdate();

    /// <summary>When the task is done, or left while it runs.</summary>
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

    /// <summary>Leaves the task, if it runs.</summary>
    internal void Abort()
    {
        var wasRunning = Status == TaskStatus.Running;
        Status = TaskStatus.Inactive;
        if (wasRunning)
            OnEnd();
    }
}

/// <summary>Does something.</summary>
public abstract class ActionTask : TreeTask;

/// <summary>Tests something.</summary>
public abstract class ConditionalTask : TreeTask;
