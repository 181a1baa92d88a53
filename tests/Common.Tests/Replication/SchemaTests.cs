using Pexa.Common.Replication;

namespace Pexa.Tests;

public class SchemaTests
{
    const string Words = """
        KinematicCharacterBody=12 TrackedTransform=14 SpecialObjectCooldownElement=1 TeamInfo=1 TeamMember=2
        TeamLink=2 ScoreStorageComponent=3 Identity=2 RangedWeaponShotTriggerData=1 RangedWeaponProjectile=8
        CharacterLink=2 Joined=0 Name=16 PickupSkin=2 GameFlowData=15 ReadyToPlay=1 PlayerLink=2 Skin=5
        SocialProfile=11 WheelSlot=2 CheckWallDispenserTag=3 MovingPlatform=6 MovingPlatformChilds=5
        MovingPlatformForceMovement=12 LocoStateMachineComponent=5 ContinuesLocoConditionData=2 TimerSlot=2 VarSlot=1
        LocoViewSlotState=2 HasKillEffect=1 RaceCheckpointReachComponent=2 LastCheckpointTime=1 RaceStorageComponent=3
        PrepareGameBarrierState=4 LastItemBuffer=1 ItemHandCharacter=6 ItemDropView=1 ItemPickupInteractionComponent=2
        ItemConsumableData=5 ItemDispenserState=9 ItemDispenserQueueManager=1 WorldImpulse=5
        FrameDataAffectedTargetData=2 FrameDataComponent=13 CollisionHitData=2 Input=13 CombatTarget=1
        SelectedTarget=2 CharacterRootMotionComponent=7 ExternalMovementDataComponent=7 GeneralInputComponent=3
        GetUpComponent=3 HeatComponent=1 HitReactionComponent=20 HitmarkHolder=5 HitmarkSource=5 PullUpComponent=2
        SplineInfoComponent=27 TargetingComponent=9 OverrideTargetComponent=2 WallRunComponent=2 WarpComponent=10
        DeathInfoOverride=2 LedgeGrabPointComponent=9 PullUpCheckerComponent=6 PullUpPointComponent=9
        WallRunCheckerComponent=1 CharacterCameraShakeComponent=6 CharacterHitStopComponent=8
        CharacterShakeComponent=2 CharacterTauntData=3 CharacterWallHitComponent=7 ColorFillComponent=2 IsDead=2
        Health=1 KinematicAndDynamicMovement=6 Knockout=1 WinnerTag=2 PassedTag=2 DroppedTag=2 AIControlledTag=0
        AnimatorControllerLayerProxy=16 AnimatorControllerParameterProxy=3 PickupAnimatorControllerLayerProxy=16
        PickupAnimatorControllerParameterProxy=3 DelayedAnimatorParam=2 DelayedPickupAnimatorParam=2
        OverrideAnimationState=12
        """;

    [Fact]
    public void Each_component_that_travels_takes_its_words()
    {
        var protocol = MatchProtocol.Protocol;
        var found = protocol
            .Types.Append(protocol.Command)
            .Select(type => $"{type.Layout.Type.Name}={type.Layout.Words}");

        Assert.Empty(Words.Split([' ', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries).Except(found));
    }
}
