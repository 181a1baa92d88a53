namespace Pexa.Server.Bot.Tasks;

/// <summary>The table of routes knows one way for all. Some bots take a rope or a rail beside it, if that leads on.</summary>
partial class PathfindToEntity
{
    /// <summary>So often out of a hundred a bot is in the mood for a ride on its way to a target.</summary>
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
        // One try a target: who misses takes the usual way after that.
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
