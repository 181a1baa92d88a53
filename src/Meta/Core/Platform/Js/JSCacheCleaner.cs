/*
 * Runs a clearing action whenever the broadcaster reports a disposed context; the action is handed
 * over separately, and until then a clean-up does nothing.
 */
using JsTools;

namespace Pexa.Platform.Js.Utils;

/// <summary>Clears the cached results of all rules when a scene ends.</summary>
public sealed class JSCacheCleaner : IJsCacheClearanceActionHolder
{
    IDisposable? _subscription;
    Action? _clearCacheAction;

    public void SetDependencies(IContextChangeBroadcaster broadcaster) =>
        _subscription = broadcaster.ContextDisposedAsObservable().Subscribe(_ => CleanCache());

    public void CleanCache() => _clearCacheAction?.Invoke();

    /// <summary>
    /// Replaces any earlier action, so only the last one runs.
    /// </summary>
    public void SetJsCacheClearAction(Action action) => _clearCacheAction = action;

    public void Dispose() => _subscription?.Dispose();
}
