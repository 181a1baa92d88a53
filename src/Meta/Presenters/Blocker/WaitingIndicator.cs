using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>
/// Shows a sign when the game waits for something, and has been blocked by that for long enough to be noticed.
/// </summary>
public sealed class WaitingIndicator : UIElementBase
{
    IUIBlockerDataProvider _blocker = null!;

    public SceneObject Sign { get; set; } = null!;
    public float Delay { get; set; } = 0.8f;

    public void SetDependency(IUIBlockerDataProvider blocker) => _blocker = blocker;

    protected override void OnAwake() =>
        OnDestroyDisposables.Add(
            _blocker
                .CurrentItem.Select(block => block is { EnableWaitingAnimation: true })
                .DistinctUntilChanged()
                .Select(waits =>
                    waits ? Streams.After(Delay, unscaled: true).Select(_ => true) : Observable.Return(false)
                )
                .Switch()
                .Subscribe(isShown => Sign.Active = isShown)
        );
}
