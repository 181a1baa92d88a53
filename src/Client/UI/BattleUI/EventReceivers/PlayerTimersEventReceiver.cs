using Kestro.QuibGF.State.Utils;
using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Names a timer of the hero's machine in a view.</summary>
public sealed class TimerRefSo : IOwnedData
{
    public string Name { get; set; } = "";

    public uint GetHash() => SimStateStringUtils.ComputeHash(Name);
}

public interface IPlayerTimersEventReceiver
{
    IReadOnlyList<uint> TimersToUpdate { get; }

    /// <summary>From 0 when the timer starts to 1 when it has run out or does not run.</summary>
    IObservable<float> ObserveTimer(TimerRefSo timerRef);
    void UpdateTimer(uint hash, int progress, int duration);
    void ResetTimer(uint hash);
}

public sealed class PlayerTimersEventReceiver : SceneBehaviour, IPlayerTimersEventReceiver
{
    readonly Dictionary<uint, ObservableProperty<float>> _timers = [];
    readonly List<uint> _timersToUpdate = [];

    public IReadOnlyList<uint> TimersToUpdate => _timersToUpdate;

    public IObservable<float> ObserveTimer(TimerRefSo timerRef)
    {
        var hash = timerRef.GetHash();
        if (!_timersToUpdate.Contains(hash))
            _timersToUpdate.Add(hash);
        return GetOrCreateTimer(hash);
    }

    public void UpdateTimer(uint hash, int progress, int duration) =>
        GetOrCreateTimer(hash).Value = duration == 0 ? 1 : Math.Clamp((float)progress / duration, 0, 1);

    public void ResetTimer(uint hash) => GetOrCreateTimer(hash).Value = 1;

    ObservableProperty<float> GetOrCreateTimer(uint hash) =>
        _timers.TryGetValue(hash, out var timer) ? timer : _timers[hash] = new ObservableProperty<float>(1);
}
