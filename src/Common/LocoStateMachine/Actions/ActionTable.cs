/*
 * Builds the lookup from an action's numeric code to the function that runs it. Build creates an
 * array indexed by ActionMode, and the local function On stores the static Run of a handler type
 * at its code. For handlers based on the generic interfaces, Run checks that the row has the
 * needed components and preset and then calls Execute. Codes without an On line keep a null entry,
 * so whoever reads the table must expect null.
 */
using static Pexa.Common.LocoStateMachine.Serialization.ActionMode;

namespace Pexa.Common.LocoStateMachine.Actions;

/// <summary>
/// Must keep the same parameters as IActionHandler.Run, since On converts that method to this
/// delegate.
/// </summary>
delegate void ExecuteActionDelegate(in Row row, in PresetKey key, in StateMachineContext context);

/// <summary>Maps the code of each action to its handler.</summary>
static class ActionTable
{
    /// <summary>
    /// Must be the highest code registered below. If a new action gets a higher one, change this
    /// too, or On throws an index error while the table is built.
    /// </summary>
    const int HighestCode = (int)TargetSelectionPause;

    public static ExecuteActionDelegate?[] Build()
    {
        // Codes are used as indexes without an offset, so a highest code of 9 would need 10
        // entries.
        var table = new ExecuteActionDelegate?[HighestCode + 1];

        On<DecreasePickupExpireTimerActionHandler>(DecreasePickupExpireTimer);
        On<DecreasePickupExpireChargesActionHandler>(DecreasePickupExpireCharges);
        On<PickUpDropActionHandler>(PickUpDrop);
        On<AddVelocityActionHandler>(AddVelocity);
        On<EffectSpawnActionHandler>(EffectSpawn);
        On<ResetJumpInputBufferActionHandler>(ResetJumpInputBuffer);
        On<ResetAttackInputBufferActionHandler>(ResetAttackInputBuffer);
        On<ResetCrouchInputBufferActionHandler>(ResetCrouchInputBuffer);
        On<HeatActionHandler>(AddHeat);
        On<SetHealthActionHandler>(SetPlayerHealth);
        On<SpawnItemActionHandler>(SpawnItem);
        On<EnableViewEntityActionHandler>(Slots_EnableEntity);
        On<DisableViewEntityActionHandler>(Slots_DisableEntity);
        // Written with its enum name because the plain name would mean the handler struct in this
        // namespace.
        On<ResetHitReactionData>(ActionMode.ResetHitReactionData);
        On<DisableCollisionsActionHandler>(DisableCollisions);
        On<EnableCollisionsActionHandler>(EnableCollisions);
        On<TimerStartActionHandler>(TimerStart);
        On<TimerResetActionHandler>(TimerReset);
        On<ColorFillActionHandler>(ColorFill);
        On<DropTurnAngleHandler>(DropTurnAngle);
        On<MovingPlatformStartActionHandler>(Slots_MovingPlatformStart);
        On<MovingPlatformStopActionHandler>(Slots_MovingPlatformStop);
        On<DisableSlotCollisionEntityActionHandler>(Slots_DisableCollisions);
        On<EnableSlotCollisionEntityActionHandler>(Slots_EnableCollisions);
        On<ShakeActionHandler>(Shake);
        On<DispenserEnableActionHandler>(Slots_DispenserEnable);
        On<DispenserDisableActionHandler>(Slots_DispenserDisable);
        On<SpawnItemFormQueueActionHandler>(SpawnItemFromQueue);
        On<DeathCardOverrideActionHandler>(OverrideDeathCard);
        On<MovingPlatformReset>(Slots_MovingPlatfromReset);
        On<MovingPlatformSetWaypoin>(Slots_MovingPlatformSetWaypoint);
        On<UpdateSlotHitMark>(Slot_HitMark_Update);
        On<ResetSlotHitMark>(Slot_HitMark_Reset);
        On<VarSetActionHandler>(VarSet);
        On<VarAddActionHandler>(VarAdd);
        On<VarSubActionHandler>(VarSub);
        On<VarMulActionHandler>(VarMul);
        On<VarDivActionHandler>(VarDiv);
        On<VarIncActionHandler>(VarInc);
        On<VarDecActionHandler>(VarDec);
        On<VarResetActionHandler>(VarReset);
        On<TargetSelectionPauseActionHandler>(TargetSelectionPause);

        return table;

        // The order of the calls doesn't matter, but a code registered twice silently keeps the
        // later handler.
        void On<T>(ActionMode code)
            where T : IActionHandler => table[(int)code] = T.Run;
    }
}
