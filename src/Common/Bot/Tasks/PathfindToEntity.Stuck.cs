namespace Pexa.Server.Bot.Tasks;

/// <summary>Who wants to go on and does not get anywhere tries something else for a moment.</summary>
partial class PathfindToEntity
{
    const float MinProgress = 0.6f,
        WriggleTime = 0.5f,
        LongestWaitOnBoard = 5;

    Vector3 _lastPosition;
    float _lastCheckTime,
        _lastProgressTime,
        _wriggleUntil;
    Vector2 _wriggle;

    protected override void OnStart()
    {
        // Who fails and tries again in each turn is stuck all the same.
        if (Btm.Time - _lastCheckTime > HowOftenToCheckForGettingStuck * 1.5f)
        {
            _lastPosition = default;
            _lastCheckTime = Btm.Time;
        }
    }

    bool IsWrigglingFree(Vector3 ours)
    {
        if (Btm.Time - _lastCheckTime > HowOftenToCheckForGettingStuck)
        {
            if (Vector3.DistanceSquared(ours, _lastPosition) >= MinProgress * MinProgress)
                _lastProgressTime = Btm.Time;
            var isInPlace = Steering.SquareDistance(ours, _lastPosition) < MinProgress * MinProgress;
            if (isInPlace && !IsWaiting)
            {
                _state.Reset(StateResetReason_Stuck);
                _wriggle = Steering.AnyDirection(ref Btm.Random);
                _wriggleUntil = Btm.Time + WriggleTime;
            }
            _lastPosition = ours;
            _lastCheckTime = Btm.Time;
        }
        if (Btm.Time >= _wriggleUntil)
            return false;
        _input.Direction = _wriggle;
        // A jump first; if that was no use, letting go: perhaps it hangs somewhere.
        _input.SetButton(Btm.Time < _wriggleUntil - WriggleTime / 2 ? Buttons.Jump : Buttons.Slide, true);
        Write();
        return true;
    }

    /// <summary>On a platform only for a while: a lift may stay where it is for as long as somebody stands on it.</summary>
    bool IsWaiting =>
        IsCarried
            ? Btm.Time - _lastProgressTime < LongestWaitOnBoard
            : _state.LinkStepIsValid && !IsNavLinkTraversable(_state.CurrentNavLink!);
}
