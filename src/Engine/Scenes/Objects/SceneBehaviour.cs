using System.Collections;
using Engine.Hosting;

namespace Engine.Scenes;

/// <summary>Base of everything that makes a <see cref="SceneObject"/> do something. A behaviour runs while it is
/// enabled, and its object is active in a stage.</summary>
public abstract class SceneBehaviour
{
    bool enabled = true,
        awake;
    Routines? routines;

    public SceneObject Object { get; internal set; } = null!;
    public SceneStage Stage => Object.Stage!;
    public bool IsRunning { get; private set; }
    public bool IsDestroyed { get; private set; }

    internal bool Started;

    /// <summary>The stage whose list of running behaviours this one is in.</summary>
    internal SceneStage? TurnIn;

    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            Refresh(Object.IsActiveInStage);
        }
    }

    /// <summary>Called once, when the object first becomes active.</summary>
    protected internal virtual void OnAwake() { }

    protected internal virtual void OnEnabled() { }

    /// <summary>Called once, before the first frame.</summary>
    protected internal virtual void OnStart() { }

    protected internal virtual void OnFrame(in FrameTime time) { }

    /// <summary>Called in each frame, after <see cref="OnFrame"/> of all behaviours.</summary>
    protected internal virtual void OnLateFrame(in FrameTime time) { }

    protected internal virtual void OnDisabled() { }

    protected internal virtual void OnDestroyed() { }

    /// <summary>Called when a child was added, removed or moved among its siblings.</summary>
    protected internal virtual void OnChildrenChanged() { }

    /// <summary>Called when the object, or one above it, got another parent.</summary>
    protected internal virtual void OnParentChanged() { }

    /// <summary>Called on a new copy, which must replace here what it may not share with its original.</summary>
    protected internal virtual void OnCopied() { }

    /// <summary>Starts work that takes several frames (see <see cref="Routine"/>). It stops when this behaviour is
    /// switched off.</summary>
    public Routine StartRoutine(IEnumerator steps) =>
        (
            routines ??= new Routines(
                GameHost.Current ?? throw new InvalidOperationException("Routines need a running host.")
            )
        ).Start(steps);

    public void StopRoutines()
    {
        routines?.Dispose();
        routines = null;
    }

    /// <summary>Lets a routine wait for some seconds of game time.</summary>
    public static IEnumerator Seconds(float seconds)
    {
        var host = GameHost.Current!;
        for (var end = host.Time.Elapsed + seconds; host.Time.Elapsed < end; )
            yield return null;
    }

    internal void AdvanceRoutines() => routines?.Frame();

    /// <summary>Destroys this behaviour, but not its object.</summary>
    public void Destroy()
    {
        Object.Remove(this);
        End();
    }

    internal void End()
    {
        if (IsDestroyed)
            return;
        Refresh(false);
        IsDestroyed = true;
        OnDestroyed();
    }

    internal void Refresh(bool active)
    {
        if (IsDestroyed || IsRunning == (active && enabled))
            return;
        if (active && !awake)
        {
            awake = true;
            OnAwake();
            // OnAwake may have changed everything. Many objects hide themselves there until they are needed.
            if (IsDestroyed || IsRunning || !enabled || !Object.IsActiveInStage)
                return;
        }
        IsRunning = !IsRunning;
        if (IsRunning)
        {
            Stage.GiveTurn(this);
            OnEnabled();
        }
        else
        {
            StopRoutines();
            OnDisabled();
        }
    }

    /// <summary>Makes a new behaviour of the same type. <see cref="SceneCopies"/> then copies the fields.</summary>
    internal SceneBehaviour CopyFor(SceneObject owner)
    {
        var copy = (SceneBehaviour)Activator.CreateInstance(GetType())!;
        copy.Object = owner;
        copy.enabled = enabled;
        return copy;
    }
}
