using System.Numerics;
using Pexa.Common.Input;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Who wants to go on and does not get anywhere tries something else for a moment.</summary>
partial class PathfindToEntity
{
    const float MinProgress = 0.6f,
        WriggleTime = 0.5f;

    Vector3 lastPosition;
    float lastCheckTime,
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
            if (Steering.SquareDistance(ours, lastPosition) < MinProgress * MinProgress && !IsWaiting(ours))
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

    bool IsWaiting(Vector3 ours) => IsCarried || state.LinkStepIsValid && !IsNavLinkTraversable(state.CurrentNavLink!);
}
