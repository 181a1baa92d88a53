namespace Pexa.Common.ImpactEffects.Systems;

/// <summary>Remembers the effects that a client has shown lately, so that a replay doesn't show them again. In a
/// replay, the same effect may start a little earlier, later or elsewhere.</summary>
sealed class RaisedEffects
{
    /// <summary>Number of ticks by which an effect's start may differ in a replay.</summary>
    const int Tolerance = 8;

    /// <summary>The effects shown. `IsOpen` is true while a replay may still raise the effect again.</summary>
    readonly List<(ImpactEffectCreateRequest Request, bool IsOpen)> _raised = new(128);

    public void GoBackTo(NetworkTick tick)
    {
        for (var i = _raised.Count - 1; i >= 0; i--)
        {
            var request = _raised[i].Request;
            if (request.Start.IsNewerThan(tick))
                _raised[i] = (request, true);
            else if (!_raised[i].IsOpen || tick.TicksSince(request.Start) >= Tolerance)
                _raised.RemoveAt(i);
        }
    }

    /// <summary>Returns false if the effect has already been shown before the replay.</summary>
    public bool TryAdd(in ImpactEffectCreateRequest request)
    {
        var nearest = -1;
        var leastDistance = Tolerance + 1;
        for (var i = 0; i < _raised.Count; i++)
        {
            var (earlier, isOpen) = _raised[i];
            var distance = Math.Abs(earlier.Start.TicksSince(request.Start));
            if (!isOpen || distance >= leastDistance || !IsAlike(earlier, request))
                continue;
            nearest = i;
            leastDistance = distance;
        }

        if (nearest < 0)
            _raised.Add((request, false));
        else
            _raised[nearest] = (request, false);
        return nearest < 0;
    }

    static bool IsAlike(in ImpactEffectCreateRequest a, in ImpactEffectCreateRequest b) =>
        a.EffectPresetId == b.EffectPresetId
        && a.Target == b.Target
        && a.AssociatedWithEntity == b.AssociatedWithEntity;
}
