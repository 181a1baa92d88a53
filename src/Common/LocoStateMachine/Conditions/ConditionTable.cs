/*
 * Builds the lookup table from a condition's numeric code to the function that evaluates it. Build
 * makes an array indexed directly by ConditionType and fills it through the local function On,
 * which pairs a condition type with a code. Whoever checks a condition can then index the array
 * with the code and call the delegate, without a switch or an instance of the condition. A new
 * condition needs a line here, or its entry stays null.
 */
using static Pexa.Common.LocoStateMachine.Conditions.ConditionType;

namespace Pexa.Common.LocoStateMachine.Conditions;

/// <summary>
/// Its parameters must match those of ICondition.Evaluate, including the in modifiers, or the
/// assignment in On won't compile.
/// </summary>
delegate bool CheckConditionDelegate(in Row row, in ConditionValue value, in WorldContext world);

/// <summary>Maps the code of each condition to the code that checks it.</summary>
static class ConditionTable
{
    /// <summary>
    /// Sets the size of the table, so it must be the greatest code registered below. Registering a
    /// greater one makes Build fail with an index out of range; if such a code is added to the
    /// enum, change this constant as well.
    /// </summary>
    const int HighestCode = (int)Collision_Knockout;

    public static CheckConditionDelegate?[] Build()
    {
        // One more than the highest code, because the codes are used as indexes from 0: a highest
        // code of 9 would need 10 entries. Codes that are never registered stay null, which is why
        // the element type is nullable.
        var table = new CheckConditionDelegate?[HighestCode + 1];

        // Gives the Error code a real function, so looking it up yields a delegate and not null.
        On<Missing>(Error);

        On<DistanceToFloorBreak>(Character_DistanceToFloorBreak);
        On<DistanceToObstacle>(Character_DistanceToObstacle);
        On<FloorBreakHeight>(Character_FloorBreakHeight);
        On<FrameDataCompleted>(Character_FrameDataCompleted);
        // GetUpFinish declares only Answer. The Evaluate that On takes from it comes through
        // IQuestion, as it does for the other conditions written as questions.
        On<GetUpFinish>(Character_GetUpFinish);
        On<Grounded>(Character_Grounded);
        On<HasGetUpTransitionAfterFrameData>(Character_HasGetUpTransitionAfterFrameData);
        On<HitReactionFromEnemyBegin>(Character_HitReactionFromEnemyBegin);
        On<HitReactionEnd>(Character_HitReactionEnd);
        On<HitReactionFromAttackType>(Character_HitReactionFromAttackType);
        On<HasHitInCurrentTick>(Character_HasHitInCurrentTick);
        On<LandingSpeed>(Character_LandingSpeed);
        On<LedgeGrabIsPossible>(Character_LedgeGrabIsPossible);
        On<PredictedLandingTime>(Character_PredictedLandingTime);
        On<PullUpCompleted>(Character_PullUpCompleted);
        On<PullUpHeight>(Character_PullUpHeight);
        On<PullUpIsPossible>(Character_PullUpIsPossible);
        On<VelocityHorizontal>(Character_VelocityHorizontal);
        On<VelocityMagnitude>(Character_VelocityMagnitude);
        On<VelocityVertical>(Character_VelocityVertical);
        // The names of type and code needn't agree, here or in the next lines. This pairing alone
        // decides which check a code runs.
        On<PullUpWarpCompleted>(Character_WarpCompleted);
        On<HitWithCharacter>(Character_CollidedAnotherCharacter);
        On<HitDeltaFromCenterNotWithCharacter>(Character_CollizionInDeltaFromCenterY);
        On<HitStopIsActive>(Character_HitStopIsActive);
        On<HitStopIsPlaying>(Character_HitStopIsPlaying);
        On<TauntLooped>(Character_TauntIsLooped);
        // Answers false when the animator has no layers, so a character without them never counts
        // as finished.
        On<AnimationLoopIsComplete>(Character_AnimationLoopIsComplete);
        On<HitReactionFromAttackWithPriority>(Character_HitReactionFromAttackWithPriority);
        On<HitReactionType>(Character_HitReactionType);
        On<HitReactionFromTeammateBegin>(Character_HitReactionFromTeammateBegin);

        On<JumpButtonPressed>(Input_JumpButtonPressed);
        On<JumpButtonReleased>(Input_JumpButtonReleased);
        On<JumpButtonHold>(Input_JumpButtonHold);
        On<SlideButtonPressed>(Input_SlideButtonPressed);
        On<SlideButtonReleased>(Input_SlideButtonReleased);
        On<SlideButtonHold>(Input_SlideButtonHold);
        On<HeavyAttack>(Input_HeavyAttack);
        On<LightAttack>(Input_LightAttack);
        On<MoveStick>(Input_Move);
        On<TapPressed>(Input_TapPressed);
        On<TapReleased>(Input_TapReleased);
        On<TapHold>(Input_TapHold);
        On<SprintButtonPressed>(Input_SprintButtonPressed);
        On<SprintButtonReleased>(Input_SprintButtonReleased);
        On<SprintButtonHold>(Input_SprintButtonHold);
        On<TauntSelected>(Input_TauntSelected);
        On<Debug0ButtonPressed>(Input_Debug0Pressed);
        On<Debug0ButtonReleased>(Input_Debug0Released);
        On<Debug0ButtonHold>(Input_Debug0Hold);

        On<ItemType>(Items_ItemType);
        On<ItemExpired>(Items_ItemExpired);

        On<MovementWallAngle>(ProcessedInput_MovementWallAngle);
        On<AbsDirDiffInputToVelocity>(ProcessedInput_AbsDirDiffInputToVelocity);

        On<OneFixedUpdate>(Timeline_OneFixedUpdate);
        On<TimeInState>(Timeline_TimeInState);

        On<GameSettings>(World_GameSettings);
        On<GroundMaterial>(World_GroundMaterial);
        On<GroundSlope>(World_GroundSlope);
        On<GroundSlopeInCharacterDirection>(World_GroundSlopeInCharacterDirection);
        On<HealthIsOver>(World_HealthIsOver);
        On<VerticalWallAngle>(World_VerticalWallAngle);
        On<WallAngle>(World_WallAngle);
        On<WallDistance>(World_WallDistance);
        On<WallrunTimeEnd>(World_WallrunTimeEnd);
        On<WasAttackHitEnemy>(World_WasAttackHitEnemy);
        On<WasCollideWIthRedObject>(World_WasCollideWithRedObject);
        On<WallExist>(World_WallExist);
        On<HasPlaceForFeet>(World_HasPlaceForFeet);
        On<AngleBetweenInputAndNormal>(World_AngleBetweenInputAndNormal);
        On<WallBreakDistance>(World_WallBreakDistance);
        On<WallObstacleDistance>(World_WallObstacleDistance);
        On<HasWallOnSide>(World_HasWallOnSide);
        On<WallRunSameSide>(World_WallRunSameSide);
        On<WallRunInfoUpdateTime>(World_WallRunInfoUpdateTime);
        On<WallRunSameWallNormalsAngle>(World_WallRunSameWallNormalsAngle);
        On<WallRunWallNormalsAngle>(World_WallRunWallNormalsAngle);
        On<DistanceToGround>(World_DistanceToGround);
        On<HasSplineOnNearDistance>(World_HasSplineOnNearDistance);
        On<NearestSplineDistance>(World_NearestSplineDistance);
        On<NearestSplineType>(World_NearestSplineType);
        On<TimeSinceSplineMovementFinish>(World_TimeSinceSplineMovementFinish);
        On<SplineMovementFinish>(World_SplineMovementFinish);

        On<AlwaysTrue>(System_AlwaysTrue);

        On<TimerFinished>(Timer_Finished);
        On<TimerElapsed>(Timer_Elapsed);

        On<VarCompare>(Vars_Compare);

        On<WaypoinReachedCondition>(MovingPlatform_WaypointReached);
        On<WaypoinReachedIndexCondition>(MovingPlatform_WaypointReachedIndex);
        On<MovingPlatformIsWaitingCondition>(MovingPlatform_IsWaiting);
        On<MovingPlatformIsStoppedCondition>(MovingPlatform_IsStopped);
        On<MovingPlatformPathIsCompleted>(MovingPlatform_PathIsCompleted);

        On<CollisionHitSpeed>(Collision_HitSpeed);
        // Fills the last element of the table, since this code is the one HighestCode is taken
        // from.
        On<CollisionKnockout>(Collision_Knockout);

        // Each call builds another array, so a caller that checks conditions often should keep the
        // result.
        return table;

        // Evaluate is a static member reached through the type parameter, so the compiler checks
        // that T is a condition and no object is created. A code registered twice raises no error:
        // the later line silently replaces the earlier one.
        void On<T>(ConditionType code)
            where T : ICondition => table[(int)code] = T.Evaluate;
    }
}
