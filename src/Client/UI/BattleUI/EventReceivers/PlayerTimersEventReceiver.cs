using Kestro.QuibGF.State.Utils;
using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Refers from a view to a timer of the character's state machine.</summary>
public sealed class TimerRefSo : IOwnedData
{
    public string Name { get; set; } = "";

    public uint GetHash() => SimStateStringUtils.ComputeHash(Name);
}

public interface IPlayerTimersEventReceiver
{
    IReadOnlyList<uint> TimersToUpdate { get; }

    /// <summary>Observes the progress of a timer, from 0 at its start to 1. It is also 1 while the timer isn't
    /// running.</summary>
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
