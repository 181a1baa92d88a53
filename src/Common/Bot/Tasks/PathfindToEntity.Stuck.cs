using System.Numerics;
using Pexa.Common.Input;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Who wants to go on and does not get anywhere tries something else for a moment.</summary>
partial class PathfindToEntity
{
    const float MinProgress = 0.6f,
        WriggleTime = 0.5f,
        LongestWaitOnBoard = 5;

    Vector3 lastPosition;
    float lastCheckTime,
        lastProgressTime,
        wriggleUntil;
    Vector2 wriggle;

    protected override void OnStart()
    {
        // Who fails and tries again in each turn is stuck all the same.
        if (Btm.Time - lastCheckTime > HowOftenToCheckForGettingStuck * 1.5f)
        {
            lastPosition = default;
            lastCheckTime = Btm.Time;
        }
    }

    bool IsWrigglingFree(Vector3 ours)
    {
        if (Btm.Time - lastCheckTime > HowOftenToCheckForGettingStuck)
        {
            if (Vector3.DistanceSquared(ours, lastPosition) >= MinProgress * MinProgress)
                lastProgressTime = Btm.Time;
            var isInPlace = Steering.SquareDistance(ours, lastPosition) < MinProgress * MinProgress;
            if (isInPlace && !IsWaiting)
            {
                state.Reset(StateResetReason_Stuck);
                wriggle = Steering.AnyDirection(ref Btm.Random);
                wriggleUntil = Btm.Time + WriggleTime;
            }
            lastPosition = ours;
            lastCheckTime = Btm.Time;
        }
        if (Btm.Time >= wriggleUntil)
            return false;
        input.Direction = wriggle;
        // A jump first; if that was no use, letting go: perhaps it hangs somewhere.
        input.SetButton(Btm.Time < wriggleUntil - WriggleTime / 2 ? Buttons.Jump : Buttons.Slide, true);
        Write();
        return true;
    }

    /// <summary>On a platform only for a while: a lift may stay where it is for as long as somebody stands on it.</summary>
    bool IsWaiting =>
        IsCarried
            ? Btm.Time - lastProgressTime < LongestWaitOnBoard
            : state.LinkStepIsValid && !IsNavLinkTraversable(state.CurrentNavLink!);
}
