namespace Pexa.Meta.PresentationModels;

public enum TransitionType
{
    Next,
    Back,
}

/// <summary>Plays the transition between two modules.</summary>
public interface ITransitionScreenAnimator
{
    /// <summary>Plays the transition, and calls each action once.</summary>
    /// <param name="onMiddle">Called while the screen is covered.</param>
    void AnimateTransition(
        TransitionType transitionType,
        Action? onComplete = null,
        Action? onMiddle = null,
        bool destroyOnComplete = false
    );
}

/// <summary>
/// A hard cut, for scenes without a transition animation. It waits two frames first, so that the next module can be
/// created.
/// </summary>
public sealed class CutTransition : ITransitionScreenAnimator, IDisposable
{
    readonly SerialDisposable _wait = new();

    public void AnimateTransition(
        TransitionType transitionType,
        Action? onComplete = null,
        Action? onMiddle = null,
        bool destroyOnComplete = false
    ) =>
        _wait.Disposable = Streams
            .NextFrame(2)
            .Subscribe(_ =>
            {
                onMiddle?.Invoke();
                onComplete?.Invoke();
            });

    public void Dispose() => _wait.Dispose();
}
