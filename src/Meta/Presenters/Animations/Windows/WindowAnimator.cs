namespace Pexa.Meta.Presenters.Animations;

/// <summary>How a dialog comes and goes.</summary>
public abstract class WindowAnimator : TweenAnimator
{
    public virtual void AnimateOpen(Action? callback = null) => OpenAnimation().OnComplete(() => callback?.Invoke());

    public void AnimateClose(Action? callback = null) => CloseAnimation().OnComplete(() => callback?.Invoke());

    protected abstract Sequence OpenAnimation();
    protected abstract Tween CloseAnimation();
}
