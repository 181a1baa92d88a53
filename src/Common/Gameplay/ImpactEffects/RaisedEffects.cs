namespace Pexa.Common.ImpactEffects.Systems;

/// <summary>The effects that a client has shown lately, so that a replay does not show them again, though it may raise them a little
/// earlier, later or elsewhere.</summary>
sealed class RaisedEffects
{
    /// <summary>Ticks by which the same effect may move in a replay.</summary>
    const int Tolerance = 8;

    /// <summary>Each with whether a replay may still raise it again.</summary>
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

    /// <summary>False when this is one that was shown already.</summary>
    public bool TryAdd(in ImpactEffectCreateRequest request)
    {
        var nearest = -1;
        var least = Tolerance + 1;
        for (var i = 0; i < _raised.Count; i++)
        {
            var (earlier, isOpen) = _raised[i];
            var distance = Math.Abs(earlier.Start.TicksSince(request.Start));
            if (!isOpen || distance >= least || !IsAlike(earlier, request))
                continue;
            nearest = i;
            least = distance;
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
