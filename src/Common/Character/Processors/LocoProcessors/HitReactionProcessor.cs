namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Plays the reaction to a hit: turns the character towards the hit, throws them back, keeps them sliding, and
/// holds them still during the hit stop.</summary>
[AfterLocoProcessor(typeof(IntercharacterProcessor), typeof(LocomotionProcessor), typeof(FrameDataPresetLinkProcessor))]
public readonly struct HitReactionProcessor : ILocoProcessor<HitReactionPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.HitReaction;

    public static void OnStart(CharacterAspect character, in WorldContext world, in HitReactionPreset preset)
    {
        ref var hit = ref character.HitReactionState;
        var forward = character.Transform.Rotation.Forward();
        var begin = hit.HitReactionBeginTick;
        hit.HitReactionWeight = preset.HitReactionWeight;
        hit.AngleInTick = 0;
        hit.HitAngle = RotationAngleHelper.YawBetween(-hit.HitDirection, forward);
        if (begin.IsValid)
        {
            hit.HitReactionFinishTick = begin.Add((preset.HitReactionDuration * world.SimulationTickRate).TruncToInt());
            RotationAngleHelper.Result turn = default;
            RotationAngleHelper.Get(world, preset.RotationData, forward, -hit.HitDirection, hit.HitAngle, ref turn);
            hit.EndRotateTick = begin.Add((int)turn.TickCount);
            if (turn.TickCount > 0)
                hit.AngleInTick = turn.AngleInTick;
            else
                character.Rotate(turn.AngleInTick);
        }
        hit.ScoreGroup = preset.ScoreGroup;
        hit.ScoreRequired = true;
        hit.HitReactionBeginTick = default;

        character.CharacterBody.Unground();
        if (preset.NullifyDynamicVelocityAtStart)
        {
            character.KinematicAndDynamicMovementData.DynamicVelocity = default;

            // A hit stop gives back the velocity that the body has now. If it were kept, a character that ran into the
            // blow would fly on through the attacker.
            character.CharacterBody.RelativeVelocity = default;
        }
        character.ExternalMovementDataComponent.ExternalVelocity += KnockBack(hit.HitDirection, preset);
    }

    /// <summary>Velocity of the throw: the preset's z points along the hit, its x across it.</summary>
    public static Vector3 KnockBack(Vector3 hitDirection, in HitReactionPreset preset) =>
        Vector3.Transform(hitDirection, Rotations.Look(preset.DynamicHorizontalSpeed))
            * preset.DynamicHorizontalSpeed.Length()
        + new Vector3(0, preset.DynamicVerticalSpeed, 0);

    public static void Update(CharacterAspect character, in WorldContext world, in HitReactionPreset preset)
    {
        ref var hit = ref character.HitReactionState;
        ref var movement = ref character.KinematicAndDynamicMovementData;
        hit.HitReactionWeight = preset.HitReactionWeight;
        if (hit.EndRotateTick.IsValid && hit.EndRotateTick.IsNewerThan(world.CurrentTick))
            character.Rotate(hit.AngleInTick);
        movement.KinematicVelocity = hit.HitDirection * preset.KinematicHorizontalSpeed;

        // A stronger blow of one's own, in the same tick, has cancelled the reaction.
        if (!hit.HitReactionFinishTick.IsValid)
            hit.HitReactionFinishTick = world.CurrentTick;

        ref var stop = ref character.CharacterHitStopData;
        if (!stop.TimeToPlayHitStop(world.CurrentTick))
            return;
        if (hit.DurationOffset > 0)
        {
            hit.HitReactionFinishTick = hit.HitReactionFinishTick.Add(hit.DurationOffset);
            hit.DurationOffset = 0;
        }
        if (!stop.NullifySpeedForDuration)
            return;
        ref var external = ref character.ExternalMovementDataComponent;
        if (stop.VelocityAtStart.LengthSquared() < 0.001f)
            stop.VelocityAtStart =
                character.CharacterBody.RelativeVelocity + external.ExternalVelocity - movement.KinematicVelocity;
        external.DisableMovement = true;
        movement.KinematicVelocity = default;
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world)
    {
        character.KinematicAndDynamicMovementData.KinematicVelocity = default;
        ref var hit = ref character.HitReactionState;

        // The next hit may be what ends this reaction; its data must not be lost.
        if (!hit.HasHitReactionData)
            hit.Reset();
        if (character.CharacterHitStopData.BeginTick != hit.HitReactionBeginTick)
            character.CharacterHitStopData = default;
    }
}
