/*
 * Rewrites GeneralInputComponent from the current controls, ahead of the other processors'
 * updates, so that they read this tick's input. Update lets CalculateDirections derive the
 * directions and the deflection, then passes the buttons through Remember. A remembered press
 * stays until its lifetime runs out or a consumer clears it, as JumpProcessor does for jump and
 * crouch. The same update also ends conditions kept in other components, such as a past wall run
 * or an attack's hit.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Turns stick, camera and buttons into the <see cref="GeneralInputComponent"/> that the other processors and
/// the combat systems read.</summary>
[BeforeLocoProcessor(typeof(LocomotionProcessor))]
public readonly struct GeneralInputProcessor : ILocoProcessor<GeneralInputPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.GeneralInput;

    public static void Update(CharacterAspect character, in WorldContext world, in GeneralInputPreset preset)
    {
        // Without health nothing below runs: the directions keep their last values and remembered
        // presses don't age.
        if (character.Health.Hp <= 0)
            return;

        ref var input = ref character.GeneralInputComponentData;
        ref readonly var control = ref character.CharacterControl;
        CalculateDirections(
            ref input,
            control.MoveVector,
            control.LookYaw,
            character.Transform.Position,
            character.Transform.Rotation,
            preset
        );
        if (character.CharacterBody.IsGrounded)
            character.WallRunCheckerComponentData.LastWallRunTime = default;

        character.FlightInputBlendParams.AnimatorParameterSmoothingSpeedInput = new Vector2(
            preset.AnimatorParameterSmoothingSpeedInputX,
            preset.AnimatorParameterSmoothingSpeedInputY
        );
        character.GroundSlopeSmooth.SmoothSpeed = preset.AnimatorParameterGroundSlopeSmoothingCoeff;

        // Without durations, presses are neither recorded nor dropped.
        if (input.InputBufferDurations is { } durations)
        {
            ref readonly var current = ref character.CurrentInput;
            Remember(
                ref input.BufferedJumpStartTick,
                current.Pressed(Buttons.Jump),
                durations.JumpInputBufferLifeTime,
                world
            );
            Remember(
                ref input.BufferedAttackStartTick,
                current.Pressed(Buttons.Tap),
                durations.AttackInputBufferLifeTime,
                world
            );
            Remember(
                ref input.BufferedCrouchStartTick,
                current.Pressed(Buttons.Slide),
                durations.CrouchInputBufferLifeTime,
                world
            );
        }

        ref var redObject = ref character.RagDollConditionComponentData;
        // The flag holds for the tick of the contact and is cleared in the first later one.
        if (world.CurrentTickIsNewerThan(redObject.LastCollideWithRedObjectTick))
            redObject.CollideWithRedObject = false;

        ref var attack = ref character.FrameDataState;
        // The lifetime is cut to whole ticks and must be exceeded: 0.25 s at 30 ticks per second
        // gives 7, so the flag is cleared when 8 ticks have passed.
        if (
            attack.AttackHitEnemy
            && attack.AttackHitEnemyTick.IsValid
            && world.CurrentTick.TicksSince(attack.AttackHitEnemyTick)
                > (preset.AttackHitEnemyConditionLifeTime * world.SimulationTickRate).TruncToInt()
        )
            attack.AttackHitEnemy = false;
    }

    /// <summary>Calculates the run, face and move directions. A direction that the preset's mode doesn't set keeps its
    /// value.</summary>
    public static void CalculateDirections(
        ref GeneralInputComponent input,
        Vector3 stick,
        float lookYaw,
        Vector3 position,
        Quaternion rotation,
        in GeneralInputPreset preset
    )
    {
        var camera = Rotations.AboutUp(lookYaw);
        // In Vector mode a centred stick falls through to the last case, so the character keeps
        // the last run direction instead of snapping to the camera's. Aim points from the
        // character to the world origin, hence the negated position.
        input.ProcessedRunDirection = preset.RunDirMode switch
        {
            RunDirMode.Angle => camera,
            RunDirMode.Vector when stick != Vector3.Zero => Rotations.Look(stick) * camera,
            RunDirMode.Aim => Rotations.Look(-position.Horizontal(), input.ProcessedRunDirection),
            _ => input.ProcessedRunDirection,
        };
        // Must follow the run direction, because the Run mode copies the value just set.
        input.ProcessedFaceDirection = preset.FaceDirMode switch
        {
            FaceDirMode.Angle or FaceDirMode.Vector => camera,
            FaceDirMode.Aim => Rotations.Look(-position.Horizontal(), input.ProcessedFaceDirection),
            FaceDirMode.Run => input.ProcessedRunDirection,
            FaceDirMode.Transform => rotation,
            _ => input.ProcessedFaceDirection,
        };
        var deflection = stick.Length();
        // Rounding can leave a fully pushed stick at a length such as 0.99999994; this makes it
        // exactly 1.
        input.MoveStickDeflection = MathF.Abs(deflection - 1) < 1.1920929e-7f ? 1 : deflection;
        input.Run = deflection > 0;
        // Keeps the stick's length, so a half-pushed stick gives a vector of length 0.5.
        input.ProcessedMoveDirection = Vector3.Transform(stick, camera);
    }

    /// <summary>Remembers a press for `lifeTime` seconds, so that a press that comes a little early still
    /// counts.</summary>
    public static void Remember(ref NetworkTick pressTick, bool pressed, float lifeTime, in WorldContext world)
    {
        // A new press restarts the time. With a lifetime of 0.15 s and ticks of 0.02 s, a press is
        // still there after 7 ticks (0.14 s) and gone after 8 (0.16 s). A lifetime of 0 keeps it
        // for its own tick only.
        if (pressed)
            pressTick = world.CurrentTick;
        if (pressTick.IsValid && world.CurrentTick.TicksSince(pressTick) * world.DT > lifeTime)
            pressTick = default;
    }
}
