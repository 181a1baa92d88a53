namespace Pexa.Meta.PresentationModels;

public enum TransitionType
{
    Next,
    Back,
}

/// <summary>The wipe between two modules.</summary>
public interface ITransitionScreenAnimator
{
    /// <summary>Calls each action once.</summary>
    /// <param name="onMiddle">While the screen is covered.</param>
    void AnimateTransition(
        TransitionType transitionType,
        Action? onComplete = null,
        Action? onMiddle = null,
        bool destroyOnComplete = false
    );
}

/// <summary>For a scene without a wipe: it cuts, once the next module has had its frame to be made.</summary>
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
