/*
 * Pairs each look property with a state that writes its Value to the target, a holder that ties
 * one target to its named states, and a component that switches its holders together. A switch
 * runs from the component's Apply through each holder to the first state with the wanted name.
 * Getters such as GetAlpha only read that value, and throw if no holder has the target or its
 * holder lacks the state.
 */
namespace Kestro.UI.StateSwitcher;

// States that set the visibility, colour and material of an object.

public sealed class EnableObjectStatesComponent : StatesComponent<EnableObjectStatesHolder>
{
    public bool IsObjectEnable(string stateName, SceneObject target) =>
        GetValueFromTargetStates(States, target, stateName);
}

public sealed class EnableObjectStatesHolder : StatesHolder<SceneObject, bool, EnableObjectState>
{
    public override SceneObject? TargetSceneObject => Target is { IsDestroyed: false } ? Target : null;

    /// <summary>
    /// A hidden object has to stay switchable: with the activity check of ComponentStatesHolder, an
    /// object that one state had hidden would be skipped by the state that shows it.
    /// </summary>
    public override bool IsAvailable() => true;
}

public sealed class EnableObjectState : AbstractState<SceneObject, bool>
{
    public override void Apply(SceneObject target) => target.Active = Value;
}

public sealed class EnableBehaviourStatesComponent : StatesComponent<EnableBehaviourStateHolder>
{
    public bool IsObjectEnable(string stateName, SceneBehaviour target) =>
        GetValueFromTargetStates(States, target, stateName);
}

/// <summary>
/// The inherited check looks at the object's activity and not at Enabled, so a behaviour that one
/// state disabled can be enabled by the next.
/// </summary>
public sealed class EnableBehaviourStateHolder : ComponentStatesHolder<SceneBehaviour, bool, EnableBehaviourState>;

public sealed class EnableBehaviourState : AbstractState<SceneBehaviour, bool>
{
    public override void Apply(SceneBehaviour target) => target.Enabled = Value;
}

public sealed class AlphaStatesComponent : StatesComponent<AlphaStatesHolder>
{
    public float GetAlpha(string stateName, CanvasGroup target) => GetValueFromTargetStates(States, target, stateName);
}

public sealed class AlphaStatesHolder : ComponentStatesHolder<CanvasGroup, float, AlphaState>;

public sealed class AlphaState : AbstractState<CanvasGroup, float>
{
    public override void Apply(CanvasGroup target) => target.Alpha = Value;
}

public sealed class ColorStatesComponent : StatesComponent<ColorStatesHolder>
{
    public Color GetColor(string stateName, Graphic target) => GetValueFromTargetStates(States, target, stateName);
}

public sealed class ColorStatesHolder : ComponentStatesHolder<Graphic, Color, ColorState>;

public sealed class ColorState : AbstractState<Graphic, Color>
{
    public override void Apply(Graphic target) => target.Color = Value;
}

public sealed class MaterialStatesComponent : StatesComponent<MaterialComponentStatesHolder>;

public sealed class MaterialComponentStatesHolder : ComponentStatesHolder<Graphic, Material?, MaterialState>;

public sealed class MaterialState : AbstractState<Graphic, Material?>
{
    /// <summary>
    /// The target gets a copy, so changes made through its material do not reach the Value that
    /// later switches use. A null Value sets the material to null.
    /// </summary>
    public override void Apply(Graphic target) => target.Material = Value?.Copy();
}

public sealed class MaterialParamStatesComponent : StatesComponent<MaterialParamStatesHolder>;

public sealed class MaterialParamStatesHolder
    : ComponentStatesHolder<Graphic, ShaderValueState.MaterialContainer, ShaderValueState>;

/// <summary>
/// Works on the material that the target has at that moment. If MaterialState serves the same
/// graphic, its component has to be switched earlier, because it replaces the material together
/// with the value set here.
/// </summary>
public sealed class ShaderValueState : AbstractState<Graphic, ShaderValueState.MaterialContainer>
{
    public sealed record MaterialContainer(string PropertyName, float PropertyValue);

    public override void Apply(Graphic target)
    {
        // The material is copied because other copies of the view share it.
        target.Material = (
            target.Material ?? throw new InvalidOperationException($"'{target.Object}' has no material.")
        ).Copy();
        // Written only after the copy is assigned; before that, the value would reach the shared
        // material.
        target.Material.SetFloat(Value.PropertyName, Value.PropertyValue);
    }
}

public sealed class ParticleColorStatesComponent : StatesComponent<ParticleColorStatesHolder>;

public sealed class ParticleColorStatesHolder
    : ComponentStatesHolder<ParticleGraphic, ParticleColorState.ParticleColors, ParticleColorState>;

public sealed class ParticleColorState : AbstractState<ParticleGraphic, ParticleColorState.ParticleColors>
{
    public sealed class ParticleColors
    {
        /// <summary>
        /// A colour left out of a state is therefore set to white; the target's previous colour is
        /// not kept.
        /// </summary>
        public Color color1 = Color.White,
            color2 = Color.White;
    }

    public override void Apply(ParticleGraphic target)
    {
        if (target is { IsDestroyed: false })
            target.SetStartColors(Value.color1, Value.color2);
        else
            Log.Error("target(ParticleSystem) is null");
    }
}
