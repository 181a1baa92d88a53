namespace Pexa.Common.Character.Checkers;

/// <summary>Looks for a ledge to grab or to climb. In states that do not ask for it, the last findings stay.</summary>
public static class PullUpChecker
{
    public static void Tick(CheckerAspect character, PhysicsWorld physics, in PullUpCheckingPreset preset)
    {
        if (character.StateMachine.IsEnabled(LocoFeatureMask.PullUpChecker))
            PullUpUtils.CheckAndPreparePullUp(
                ref character.PullUpCheckerComponentData,
                ref character.PullUpPointComponentData,
                ref character.LedgeGrabPointComponentData,
                character.ColliderInfo,
                character.Transform,
                preset,
                physics,
                character.DistanceToGroundComponentData.DistanceToGround
            );
    }
}
