/*
 * Conditions that let a state machine react to buttons, the move stick and the choice of a taunt.
 * Each answers yes or no from CurrentInput, and IQuestion compares the answer with the authored
 * value, so the same condition can also ask for a button that is not pressed. Presses of Tap, Jump
 * and Slide are also true while their buffered tick in GeneralInputComponent is valid. Checking
 * doesn't use up a buffered press, so several conditions can see the same one.
 */
using static Pexa.Common.Input.Buttons;

namespace Pexa.Common.LocoStateMachine.Conditions;

// Presses of attack, jump and slide are remembered for a moment, so that one that comes slightly too early still
// counts.

public struct TapPressed : IQuestion<TapPressed, CurrentInput, GeneralInputComponent>
{
    /// <summary>
    /// Validity alone decides here, not the age of the buffered tick, so how long an early press
    /// counts depends on when that tick is made invalid.
    /// </summary>
    public static bool Answer(in CurrentInput input, in GeneralInputComponent buffered) =>
        input.Pressed(Tap) || buffered.BufferedAttackStartTick.IsValid;
}

/// <summary>
/// The buffer component is ignored, yet it is part of the type: without it on the entity this is
/// false even while the button is held. JumpButtonHold needs only CurrentInput.
/// </summary>
public struct TapHold : IQuestion<TapHold, CurrentInput, GeneralInputComponent>
{
    public static bool Answer(in CurrentInput input, in GeneralInputComponent _) => input.Hold(Tap);
}

public struct TapReleased : IQuestion<TapReleased, CurrentInput, GeneralInputComponent>
{
    public static bool Answer(in CurrentInput input, in GeneralInputComponent _) => input.Released(Tap);
}

/// <summary>
/// Delegates to TapPressed, so a change to its buffering changes light attacks too.
/// </summary>
public struct LightAttack : IQuestion<LightAttack, CurrentInput, GeneralInputComponent>
{
    public static bool Answer(in CurrentInput input, in GeneralInputComponent buffered) =>
        TapPressed.Answer(input, buffered);
}

/// <summary>
/// Doesn't exclude LightAttack: while Tap is held and a buffered attack is still valid, both
/// answers are true.
/// </summary>
public struct HeavyAttack : IQuestion<HeavyAttack, CurrentInput, GeneralInputComponent>
{
    public static bool Answer(in CurrentInput input, in GeneralInputComponent buffered) =>
        TapHold.Answer(input, buffered);
}

public struct JumpButtonPressed : IQuestion<JumpButtonPressed, CurrentInput, GeneralInputComponent>
{
    public static bool Answer(in CurrentInput input, in GeneralInputComponent buffered) =>
        input.Pressed(Jump) || buffered.BufferedJumpStartTick.IsValid;
}

public struct JumpButtonReleased : IQuestion<JumpButtonReleased, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Released(Jump);
}

public struct JumpButtonHold : IQuestion<JumpButtonHold, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Hold(Jump);
}

/// <summary>
/// The buffered press of Slide is kept in the crouch tick.
/// </summary>
public struct SlideButtonPressed : IQuestion<SlideButtonPressed, CurrentInput, GeneralInputComponent>
{
    public static bool Answer(in CurrentInput input, in GeneralInputComponent buffered) =>
        input.Pressed(Slide) || buffered.BufferedCrouchStartTick.IsValid;
}

public struct SlideButtonReleased : IQuestion<SlideButtonReleased, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Released(Slide);
}

public struct SlideButtonHold : IQuestion<SlideButtonHold, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Hold(Slide);
}

/// <summary>
/// No buffer is consulted for Sprint, unlike Jump and Slide.
/// </summary>
public struct SprintButtonPressed : IQuestion<SprintButtonPressed, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Pressed(Sprint);
}

public struct SprintButtonReleased : IQuestion<SprintButtonReleased, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Released(Sprint);
}

public struct SprintButtonHold : IQuestion<SprintButtonHold, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Hold(Sprint);
}

public struct Debug0ButtonPressed : IQuestion<Debug0ButtonPressed, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Pressed(Debug0);
}

public struct Debug0ButtonReleased : IQuestion<Debug0ButtonReleased, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Released(Debug0);
}

public struct Debug0ButtonHold : IQuestion<Debug0ButtonHold, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.Hold(Debug0);
}

public struct MoveStick : IQuestion<MoveStick, CurrentInput>
{
    /// <summary>
    /// Compared with exactly zero, so there is no dead zone here: a direction of (0.01, 0) already
    /// counts.
    /// </summary>
    public static bool Answer(in CurrentInput input) => input.Value.Direction != Vector2.Zero;
}

public struct TauntSelected : IQuestion<TauntSelected, CurrentInput>
{
    public static bool Answer(in CurrentInput input) => input.TauntSlotSelected();
}
