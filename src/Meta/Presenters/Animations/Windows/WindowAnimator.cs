namespace Pexa.Meta.Presenters.Animations;

/// <summary>Base of the animations that open and close a dialog.</summary>
public abstract class WindowAnimator : TweenAnimator
{
    public virtual void AnimateOpen(Action? callback = null) => OpenAnimation().OnComplete(() => callback?.Invoke());

    public void AnimateClose(Action? callback = null) => CloseAnimation().OnComplete(() => callback?.Invoke());

    protected abstract Sequence OpenAnimation();
    protected abstract Tween CloseAnimation();
}
