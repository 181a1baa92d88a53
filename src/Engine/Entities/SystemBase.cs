namespace Engine.Entities;

/// <summary>Work on a world, done each time that the system's group runs. <see cref="OnCreate"/> says with
/// <c>Require</c> which components must exist. While one is missing, the system doesn't run.</summary>
public abstract class SystemBase
{
    readonly List<(Query query, string name)> needs = [];
    bool running;

    public World World { get; internal set; } = null!;

    /// <summary>When false, the system doesn't run.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>The first thing that keeps the system from running, or null when it runs.</summary>
    public string? WaitingFor
    {
        get
        {
            if (!Enabled)
                return "being switched on";
            foreach (var (query, name) in needs)
                if (query.IsEmpty)
                    return name;
            return null;
        }
    }

    protected double Elapsed => World.Time.Elapsed;
    protected float DeltaTime => World.Time.Delta;

    protected virtual void OnCreate() { }

    protected virtual void OnStartRunning() { }

    protected abstract void OnUpdate();

    protected virtual void OnStopRunning() { }

    protected virtual void OnDestroy() { }

    /// <summary>Keeps the system from running while no entity has this component.</summary>
    protected void Require<T>() => needs.Add((World.Query<T>(), typeof(T).Name));

    protected void Require(Query query, string name) => needs.Add((query, name));

    protected Query Query<T>() => World.Query<T>();

    protected QueryBuilder Query() => World.Query();

    internal void Create() => OnCreate();

    internal void Update()
    {
        if (!Enabled || !Ready())
        {
            Stop();
            return;
        }
        if (!running)
        {
            running = true;
            OnStartRunning();
        }
        OnUpdate();
    }

    /// <summary>Runs the system now, in addition to its turn in the group.</summary>
    public void UpdateNow() => Update();

    internal void Stop()
    {
        if (!running)
            return;
        running = false;
        OnStopRunning();
    }

    internal virtual void Destroy()
    {
        Stop();
        OnDestroy();
    }

    bool Ready()
    {
        foreach (var (query, _) in needs)
            if (query.IsEmpty)
                return false;
        return true;
    }
}

/// <summary>Decides how often a group runs per frame. It is asked before each run, until it returns false.</summary>
public interface IRateManager
{
    bool ShouldUpdate(SystemGroup group);
}

/// <summary>Runs its members in order. An error in one member is reported, and the others still run.</summary>
public abstract class SystemGroup : SystemBase
{
    readonly List<SystemBase> members = [];
    bool dirty;

    public IReadOnlyList<SystemBase> Members
    {
        get
        {
            if (dirty)
                Sort();
            return members;
        }
    }

    public IRateManager? RateManager { get; set; }

    internal void Add(SystemBase system)
    {
        if (members.Contains(system))
            return;
        members.Add(system);
        dirty = true;
    }

    protected override void OnUpdate()
    {
        if (RateManager == null)
            RunMembers();
        else
            while (RateManager.ShouldUpdate(this))
                RunMembers();
    }

    protected void RunMembers()
    {
        var members = Members;
        for (var i = 0; i < members.Count; i++)
        {
            if (World.IsDisposed)
                return;
            try
            {
                if (World.Profile is { } profile)
                    profile.Measure(members[i]);
                else
                    members[i].Update();
            }
            catch (Exception error)
            {
                World.Report(members[i], error);
            }
        }
    }

    void Sort()
    {
        dirty = false;
        var sorted = SystemOrder.Sort(members);
        members.Clear();
        members.AddRange(sorted);
    }
}
