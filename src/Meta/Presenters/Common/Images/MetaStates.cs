/*
 * Each widget property that a named state can set has three types here: a component that exposes
 * the holders, a holder that pairs one target with its states, and a state whose Apply writes its
 * Value to that target. Apply is the only place where a target is changed. The two lookup methods
 * read a stored value without applying it. Most of the holders derive from EagerStatesHolder, so
 * they also act on hidden targets; AliasStatesHolder derives from ComponentStatesHolder directly
 * and keeps its availability check.
 */
namespace Pexa.Meta.Presenters.Common;

// States that set a property of the game's own widgets.

public sealed class TrioStatesComponent : StatesComponent<TrioStatesHolder>;

public sealed class TrioStatesHolder : EagerStatesHolder<Trio, TrioColor, TrioState>;

public sealed class TrioState : AbstractState<Trio, TrioColor>
{
    /// <summary>
    /// The setter repaints at once only while the Trio is running. Otherwise it stores the colour,
    /// which is painted when the Trio is enabled, so a hidden target ends up right too.
    /// </summary>
    public override void Apply(Trio target) => target.Color = Value;
}

public sealed class AliasStatesComponent : StatesComponent<AliasStatesHolder>;

public sealed class AliasStatesHolder : ComponentStatesHolder<PexaTextWrapper, string, AliasState>;

public sealed class AliasState : AbstractState<PexaTextWrapper, string>
{
    public override void Apply(PexaTextWrapper target) => target.SetAlias(Value);
}

public sealed class SpriteStatesComponent : StatesComponent<SpriteStateHolder>
{
    /// <summary>
    /// Looks up the path that the named state holds for this target and leaves the target's present
    /// sprite alone.
    /// </summary>
    public string GetSpritePath(string stateName, ExtendedImage target) =>
        GetValueFromTargetStates(States, target, stateName);
}

public sealed class SpriteStateHolder : EagerStatesHolder<ExtendedImage, string, SpriteState>;

public sealed class SpriteState : AbstractState<ExtendedImage, string>
{
    public override void Apply(ExtendedImage target) => target.LoadSpriteByPath(Value);
}

public sealed class GeneratedGradientStateComponent : StatesComponent<GeneratedGradientStateHolder>;

public sealed class GeneratedGradientStateHolder
    : EagerStatesHolder<GeneratedGradient, Gradient, GeneratedGradientState>;

public sealed class GeneratedGradientState : AbstractState<GeneratedGradient, Gradient>
{
    public override void Apply(GeneratedGradient target) => target.SetGradient(Value);
}

public sealed class GradientEffectStatesComponent : StatesComponent<GradientEffectStateHolder>
{
    public Gradient GetGradient(string stateName, GradientEffect target) =>
        GetValueFromTargetStates(States, target, stateName);
}

public sealed class GradientEffectStateHolder : EagerStatesHolder<GradientEffect, Gradient, GradientEffectState>;

public sealed class GradientEffectState : AbstractState<GradientEffect, Gradient>
{
    /// <summary>
    /// Copies both arrays, so that a later change to the target's colours or alphas can't alter the
    /// state's own value. Alphas may be null and then stay null.
    /// </summary>
    public override void Apply(GradientEffect target) =>
        target.Gradient = Value with { Colors = [.. Value.Colors], Alphas = Value.Alphas?.ToArray() };
}

public sealed class SoundButtonStateComponent : StatesComponent<SoundButtonStateHolder>;

public sealed class SoundButtonStateHolder : EagerStatesHolder<SoundButton, ClickSoundType, SoundButtonState>;

public sealed class SoundButtonState : AbstractState<SoundButton, ClickSoundType>
{
    public override void Apply(SoundButton target) => target.SwitchSound(Value);
}

public sealed class SoundButtonDefaultStateComponent : StatesComponent<SoundButtonDefaultStateHolder>;

public sealed class SoundButtonDefaultStateHolder : EagerStatesHolder<SoundButtonDefault, int, SoundButtonDefaultState>;

public sealed class SoundButtonDefaultState : AbstractState<SoundButtonDefault, int>
{
    public Hash128 PressSound { get; set; }
    public Hash128 ActionSound { get; set; }
    public Hash128 ReleaseSound { get; set; }
    public Hash128 HoverSound { get; set; }

    /// <summary>
    /// Overwrites all four sounds. One that the state leaves unset replaces the target's sound with
    /// the default hash instead of keeping it.
    /// </summary>
    public override void Apply(SoundButtonDefault target)
    {
        target.PressSound = PressSound;
        target.ActionSound = ActionSound;
        target.ReleaseSound = ReleaseSound;
        target.HoverSound = HoverSound;
    }
}

/// <summary>Base of states that also change their target while it is hidden.</summary>
public abstract class EagerStatesHolder<TTarget, TValue, TState> : ComponentStatesHolder<TTarget, TValue, TState>
    where TTarget : SceneBehaviour
    where TState : AbstractState<TTarget, TValue>
{
    /// <summary>
    /// Apply therefore has to work on a target that isn't enabled.
    /// </summary>
    public override bool IsAvailable() => true;
}
