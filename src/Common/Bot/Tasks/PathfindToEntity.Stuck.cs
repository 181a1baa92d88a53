namespace Pexa.Server.Bot.Tasks;

/// <summary>Recognises that the bot is stuck, and then tries random movements for a moment.</summary>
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
        // A bot that fails and tries again in each turn is stuck too, so its measurement goes on.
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
                _wriggle = Steering.RandomDirection(ref Btm.Random);
                _wriggleUntil = Btm.Time + WriggleTime;
            }
            _lastPosition = ours;
            _lastCheckTime = Btm.Time;
        }
        if (Btm.Time >= _wriggleUntil)
            return false;
        _input.Direction = _wriggle;
        // First the bot jumps. If that doesn't help, it presses the button that lets go, because it may be hanging
        // somewhere.
        _input.SetButton(Btm.Time < _wriggleUntil - WriggleTime / 2 ? Buttons.Jump : Buttons.Slide, true);
        Write();
        return true;
    }

    /// <summary>Whether the bot waits on purpose. On a platform it does so only for a while: a lift may not move for as
    /// long as somebody stands on it.</summary>
    bool IsWaiting =>
        IsCarried
            ? Btm.Time - _lastProgressTime < LongestWaitOnBoard
            : _state.LinkStepIsValid && !IsNavLinkTraversable(_state.CurrentNavLink!);
}
