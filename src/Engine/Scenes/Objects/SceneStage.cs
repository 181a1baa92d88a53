using Engine.Hosting;
using Engine.Rendering;

namespace Engine.Scenes;

/// <summary>Holds scene objects, runs their frames, and knows the picture that they are part of.</summary>
public sealed class SceneStage(RenderScene picture) : IFrameStep
{
    internal readonly List<SceneObject> objects = [];
    readonly List<SceneBehaviour> running = [];

    public RenderScene Picture => picture;
    public IReadOnlyList<SceneObject> Objects => objects;

    public SceneObject Create(string name, SceneObject? parent = null)
    {
        var obj = new SceneObject(name);
        obj.Enter(parent, this);
        return obj;
    }

    /// <summary>Moves an object, with all that belongs to it, from another stage to the top level of this
    /// one.</summary>
    public void Adopt(SceneObject obj) => obj.Enter(null, this);

    /// <summary>Finds the first behaviour of a type, switched on or off.</summary>
    public T? Find<T>()
        where T : class
    {
        foreach (var root in objects)
            if (root.Find<T>() is { } found)
                return found;
        return null;
    }

    public void Frame(in FrameTime time)
    {
        for (var i = 0; i < running.Count; i++)
            Run(running[i], time, late: false);
        for (var i = 0; i < running.Count; i++)
            Run(running[i], time, late: true);
        var kept = 0;
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].TurnIn != this)
                continue;
            if (running[i].IsRunning)
                running[kept++] = running[i];
            else
                running[i].TurnIn = null;
        }
        running.RemoveRange(kept, running.Count - kept);
    }

    void Run(SceneBehaviour behaviour, in FrameTime time, bool late)
    {
        if (!behaviour.IsRunning || behaviour.TurnIn != this)
            return;
        try
        {
            if (!behaviour.Started)
            {
                behaviour.Started = true;
                behaviour.OnStart();
                if (!behaviour.IsRunning)
                    return;
            }
            if (late)
                behaviour.OnLateFrame(time);
            else
            {
                behaviour.OnFrame(time);
                behaviour.AdvanceRoutines();
            }
        }
        catch (Exception error) when (!Strict && !GameHost.IsStrict)
        {
            Log.Once(
                LogLevel.Exception,
                $"{behaviour.GetType().Name} on {behaviour.Object.Name} failed in a frame: {error}"
            );
        }
    }

    /// <summary>For tests without a strict host: an error of a behaviour ends the run instead of being
    /// logged.</summary>
    public bool Strict { get; set; }

    public void Clear()
    {
        while (objects.Count > 0)
            objects[^1].Destroy();
    }

    internal void GiveTurn(SceneBehaviour behaviour)
    {
        if (behaviour.TurnIn == this)
            return;
        behaviour.TurnIn = this;
        running.Add(behaviour);
    }
}
