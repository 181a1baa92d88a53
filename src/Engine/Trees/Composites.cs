namespace Engine.Trees;

/// <summary>Runs other tasks, one after the other.</summary>
public abstract class Composite : TreeTask
{
    int current;

    public TreeTask[] Tasks { get; internal set; } = [];

    /// <summary>When true, every tick begins with the first task, even while a later one is running. The later one is
    /// ended if an earlier one doesn't let it continue.</summary>
    public bool Anew { get; set; }

    /// <summary>The result of a task after which the next task is run.</summary>
    protected abstract TaskStatus GoesOnAfter { get; }

    protected sealed override void OnStart() => current = 0;

    protected sealed override TaskStatus OnUpdate()
    {
        for (var i = Anew ? 0 : current; i < Tasks.Length; i++)
        {
            var status = Tasks[i].Tick();
            if (status == GoesOnAfter)
                continue;
            if (i < current)
                Tasks[current].Abort();
            current = i;
            return status;
        }
        return GoesOnAfter;
    }

    protected sealed override void OnEnd()
    {
        if (current < Tasks.Length)
            Tasks[current].Abort();
    }
}

/// <summary>Runs its tasks until one fails.</summary>
public sealed class Sequence : Composite
{
    protected override TaskStatus GoesOnAfter => TaskStatus.Success;
}

/// <summary>Runs its tasks until one doesn't fail.</summary>
public sealed class Selector : Composite
{
    protected override TaskStatus GoesOnAfter => TaskStatus.Failure;
}

/// <summary>Base of tasks that change the result of another task.</summary>
public abstract class Decorator : TreeTask
{
    public TreeTask Task { get; internal set; } = null!;

    protected override void OnEnd() => Task.Abort();
}

/// <summary>Turns success into failure and failure into success.</summary>
public sealed class Invert : Decorator
{
    protected override TaskStatus OnUpdate() =>
        Task.Tick() switch
        {
            TaskStatus.Success => TaskStatus.Failure,
            TaskStatus.Failure => TaskStatus.Success,
            var other => other,
        };
}

/// <summary>Repeats a task, at most once per tick: a number of times, or for ever.</summary>
public sealed class Repeat : Decorator
{
    int done;

    /// <summary>Number of times; 0 for ever.</summary>
    public int Count { get; set; }
    public bool UntilFailure { get; set; }

    protected override void OnStart() => done = 0;

    protected override TaskStatus OnUpdate()
    {
        var status = Task.Tick();
        if (status == TaskStatus.Running)
            return status;
        if (UntilFailure && status == TaskStatus.Failure)
            return TaskStatus.Success;
        return Count > 0 && ++done >= Count ? status : TaskStatus.Running;
    }
}
