using System.Numerics;
using Pexa.Common.Input;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Who wants to go on and does not get anywhere tries something else for a moment.</summary>
partial class PathfindToEntity
{
    const float LeastProgress = 0.6f, WriggleTime = 0.5f;

    Vector3 lastPosition;
    float lastCheckTime, wriggleUntil;
    Vector2 wriggle;

    protected override void OnStart() => (lastPosition, lastCheckTime) = (default, Btm.Time);

    bool IsWrigglingFree(Vector3 ours)
    {
        if (Btm.Time - lastCheckTime > HowOftenToCheckForGettingStuck)
        {
            if (Steering.SquareDistance(ours, lastPosition) < LeastProgress * LeastProgress && !IsWaiting(ours))
            {
                state.Reset(StateResetReason_Stuck);
                var angle = Btm.Random.NextFloat() * MathF.Tau;
                (wriggle, wriggleUntil) = (new Vector2(MathF.Cos(angle), MathF.Sin(angle)), Btm.Time + WriggleTime);
            }
            (lastPosition, lastCheckTime) = (ours, Btm.Time);
        }
        if (Btm.Time >= wriggleUntil) return false;
        input.Direction = wriggle;
        input.SetButton(Buttons.Jump, Btm.Time < wriggleUntil - WriggleTime / 2);
        Write();
        return true;
    }

    bool IsWaiting(Vector3 ours) => IsCarried || state.LinkStepIsValid && !IsNavLinkTraversable(state.CurrentNavLink!);
}
