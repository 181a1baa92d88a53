using System.Collections;
using Engine.Hosting;
using Engine.Scenes;
using Kestro.Utils;

namespace Kestro.Routines;

/// <summary>Scene behaviour behind <see cref="Routiner"/>, which calls the callbacks and advances the routines in each
/// frame.</summary>
public sealed class RoutinerBehaviour : SceneBehaviour
{
    const int InitialCapacity = 64;

    readonly List<Action?> _everyUpdateActions = new(InitialCapacity);
    readonly List<Action?> _everySecondActions = new(InitialCapacity);
    readonly List<Action?> _tmpActionsList = new(InitialCapacity);
    readonly Engine.Hosting.Routines _routines = new(GameHost.Current!);
    double _lastTimeTick;

    public void AddUpdate(Action? callback) => _everyUpdateActions.Add(callback);

    public void RemoveUpdate(Action? callback) => _everyUpdateActions.Remove(callback);

    public void AddSecondTick(Action? callback) => _everySecondActions.Add(callback);

    public void RemoveSecondTick(Action? callback) => _everySecondActions.Remove(callback);

    public Routine Go(IEnumerator routine) => _routines.Start(routine);

    public void Stop(Routine? routine) => _routines.Stop(routine);

    /// <summary>Runs the callbacks. After a long frame, missed seconds aren't repeated: the callbacks for each second
    /// run once.</summary>
    protected override void OnFrame(in FrameTime time)
    {
        if (time.UnscaledElapsed > _lastTimeTick + 1)
        {
            _lastTimeTick = time.UnscaledElapsed;
            SafeIterateActionsList(_everySecondActions);
        }
        SafeIterateActionsList(_everyUpdateActions);
        _routines.Frame();
    }

    /// <summary>Calls the current callbacks. Callbacks that are added or removed meanwhile take effect in the next
    /// run.</summary>
    void SafeIterateActionsList(List<Action?> actions)
    {
        _tmpActionsList.Clear();
        _tmpActionsList.AddRange(actions);
        foreach (var action in _tmpActionsList)
        {
            try
            {
                action?.Invoke();
            }
            catch (Exception error)
            {
                LogExtensions.LogEx(error);
            }
        }
    }

    protected override void OnDestroyed()
    {
        Log.Info("Routiner OnDestory");
        _routines.Dispose();
    }
}
