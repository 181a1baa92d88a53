using System.Collections;
using Engine.Hosting;

namespace Engine.Scenes;

/// <summary>What makes a <see cref="SceneObject"/> do something. It runs while it is enabled and its object is active in a
/// stage.</summary>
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

    /// <summary>Once, when the object first becomes active.</summary>
    protected internal virtual void OnAwake() { }

    protected internal virtual void OnEnabled() { }

    /// <summary>Once, before the first frame.</summary>
    protected internal virtual void OnStart() { }

    protected internal virtual void OnFrame(in FrameTime time) { }

    /// <summary>After all others had their frame.</summary>
    protected internal virtual void OnLateFrame(in FrameTime time) { }

    protected internal virtual void OnDisabled() { }

    protected internal virtual void OnDestroyed() { }

    /// <summary>A child came, went or changed its place among the others.</summary>
    protected internal virtual void OnChildrenChanged() { }

    /// <summary>The object, or one above it, got another parent.</summary>
    protected internal virtual void OnParentChanged() { }

    /// <summary>On a fresh copy: what it may not share with its original is made anew.</summary>
    protected internal virtual void OnCopied() { }

    /// <summary>Starts work that goes on over frames (see <see cref="Routine"/>). It ends when this behaviour is switched
    /// off.</summary>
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

    /// <summary>For routines: passes so much game time.</summary>
    public static IEnumerator Seconds(float seconds)
    {
        var host = GameHost.Current!;
        for (var end = host.Time.Elapsed + seconds; host.Time.Elapsed < end; )
            yield return null;
    }

    internal void AdvanceRoutines() => routines?.Frame();

    /// <summary>Ends this behaviour; its object stays.</summary>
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
            // Much may have happened meanwhile: many hide themselves until they are wanted.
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

    /// <summary>A new one of the same kind, still to be filled by <see cref="SceneCopies"/>.</summary>
    internal SceneBehaviour CopyFor(SceneObject owner)
    {
        var copy = (SceneBehaviour)Activator.CreateInstance(GetType())!;
        copy.Object = owner;
        copy.enabled = enabled;
        return copy;
    }
}
