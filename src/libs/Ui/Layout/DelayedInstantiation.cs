using System.Collections;
using Engine.Tweens;
using Kestro.Routines;

namespace Kestro.UI.Base;

public interface IFadeable
{
    void SetAlpha(float alpha);
    Tween FadeIn(float duration);
}

/// <summary>Creates many copies of an object, a few in each frame.</summary>
public static class DelayedInstantiation
{
    const float FadeSeconds = 0.3f,
        FadeGap = 0.05f;

    public static DelayedInstantiationInstance Instantiate(SceneObject objectToCreate, int count, int batchSize) =>
        new(objectToCreate, count, batchSize);

    /// <summary>Creates copies, and fades in those that support it one after the other.</summary>
    /// <param name="onLastDone">Called when the last copy begins to fade in.</param>
    public static DelayedInstantiationInstance InstantiateWithFadeIn(
        SceneObject objectToCreate,
        int count,
        int batchSize,
        Action? onLastDone = null
    )
    {
        double? startTime = null;
        return Instantiate(objectToCreate, count, batchSize)
            .OnCreateAction(
                (copy, index) =>
                {
                    var now = GameHost.Current!.Time.Elapsed;
                    startTime ??= now;
                    if (copy.Get<IFadeable>() is not { } fadeable)
                        return;
                    fadeable.SetAlpha(0);
                    var wait = MathF.Max(0, FadeGap * index - (float)(now - startTime));
                    var fade = new Sequence().Append(wait).Append(fadeable.FadeIn(FadeSeconds));
                    if (index == count - 1 && onLastDone != null)
                        fade.Insert(wait, onLastDone);
                }
            );
    }
}

/// <summary>A set of copies to create. It is configured first and can be run once.</summary>
public sealed class DelayedInstantiationInstance(SceneObject objectToCreate, int count, int batchSize)
{
    Action<SceneObject, int>? _onCreateAction;
    Action? _onDone;
    SceneObject? _parent;
    bool _inWorldSpace,
        _hasRun;

    public DelayedInstantiationInstance OnCreateAction(Action<SceneObject, int> handler)
    {
        _onCreateAction += handler;
        return this;
    }

    public DelayedInstantiationInstance OnDoneAction(Action handler)
    {
        _onDone += handler;
        return this;
    }

    /// <summary>Sets the parent of the copies. Without this call the copies get the parent of the original.</summary>
    public DelayedInstantiationInstance SetParent(SceneObject parent, bool inWorldSpace = false)
    {
        _parent = parent;
        _inWorldSpace = inWorldSpace;
        return this;
    }

    public Routine? Run()
    {
        if (_hasRun)
        {
            Log.Error("DelayedInstantiation already working.");
            return null;
        }
        _hasRun = true;
        return Routiner.Go(Create());
    }

    IEnumerator Create()
    {
        for (var i = 0; i < count && _parent is not { IsDestroyed: true }; i++)
        {
            _onCreateAction.InvokeSafe(Copy(), i);
            if ((i + 1) % Math.Max(1, batchSize) == 0)
                yield return null;
        }
        _onDone.InvokeSafe();
    }

    SceneObject Copy()
    {
        var copy = objectToCreate.Copy((_parent ?? objectToCreate).Stage!, _parent ?? objectToCreate.Parent);
        if (_inWorldSpace && objectToCreate.Get<RectTransform>() is { Canvas: not null } original)
            copy.Get<RectTransform>()!.Position = original.Position;
        return copy;
    }
}
