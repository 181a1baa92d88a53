namespace Pexa.Server.Bot.Tasks;

/// <summary>Rides on ropes and rails. The table of routes gives all bots the same route; some bots ride instead, if
/// that brings them nearer.</summary>
partial class PathfindToEntity
{
    /// <summary>Probability, in percent, that a bot looks for a ride on its way to a target.</summary>
    public float RidePercent;

    Entity _rideTarget;
    bool _wantsRide;

    void ConsiderRide(Vector3 ours, Vector3 goal)
    {
        if (RidePercent > 0 && target.Value != _rideTarget)
        {
            _rideTarget = target.Value;
            _wantsRide = Btm.Random.NextFloat() * 100 < RidePercent;
        }
        if (_state is { LinkStepIsValid: true, CurrentNavLink.IsRide: true })
            FollowRide();
        else if (_wantsRide && IsFreeToChoose && Btm.Pathfinder.TryFindRide(ours, goal, out var ride))
            _state.TrySetLink(ride, 0);
    }

    bool IsFreeToChoose => (!_state.LinkStepIsValid || _state.IsFirstStep) && !IsCarried && !IsInTheAir(out _);

    void FollowRide()
    {
        // A bot tries only once for each target. If it misses, it takes the usual route after that.
        _wantsRide &= _state.IsFirstStep;
        if (Btm.CharacterMotions.GetValueOrDefault(OurEntity).IsRiding)
        {
            while (!_state.IsLastStep)
                _state.IncrementLinkStep();
        }
        else if (_state.IsLastStep && !IsInTheAir(out _))
            _state.Reset(StateResetReason_LastLinkStepCompleted);
    }
}
