using Engine.Animation;

namespace Pexa.Meta.CharacterRenderer;

/// <param name="StanceId">Id of the taunt.</param>
/// <param name="Id">Index of the hero's slot.</param>
/// <param name="StartTime">Time in the taunt at which it starts, in seconds.</param>
public record struct ShowTauntRequest(int StanceId, int Id, float StartTime, bool MuteSounds) : IComponent;

public record struct StopTauntRequest(int Id) : IComponent;

/// <summary>Share of its taunt that a body skips, as soon as the animator has entered the taunt.</summary>
public record struct TauntTimeStepComponent(float TimeStep) : IComponent;

/// <summary>Reads taunts from the animator of a hero.</summary>
static class TauntAnimator
{
    public static readonly uint Activate = AnimatorHash.Of("Activate_Taunt_ForMetaOnly");
    public static readonly uint Deactivate = AnimatorHash.Of("Deactivate_Taunt_ForMetaOnly");
    public static readonly uint InGameMenu = AnimatorHash.Of("InGameMenu");
    public static readonly ParameterKey Looping = new("Taunt_Looping_ForMetaOnly");

    static readonly uint TauntState = AnimatorHash.Of("Taunt_General");

    /// <summary>Whether a body is in a taunt. False if there is no body.</summary>
    public static bool IsTaunting(World world, Entity body) =>
        world.TryBuffer<AnimatorLayer>(body) is { Length: > 0 } layers && IsTaunt(layers[0], layers[0].State.Source);

    /// <summary>Whether a body is in a taunt or on the way into one, but not on the way out.</summary>
    public static bool HeadsForTaunt(World world, Entity body)
    {
        var layer = world.Buffer<AnimatorLayer>(body)[0];
        return IsTaunt(layer, layer.State.Destination.Id >= 0 ? layer.State.Destination : layer.State.Source);
    }

    public static ref LayerState StateOf(World world, Entity body) => ref world.Buffer<AnimatorLayer>(body)[0].State;

    /// <summary>Converts seconds into a share of the taunt's duration.</summary>
    public static float ShareOf(float seconds, float duration) => duration > 0 ? seconds / duration : 0;

    static bool IsTaunt(in AnimatorLayer layer, PlayedState state) =>
        state.Id >= 0 && layer.Controller.Layers[layer.LayerIndex].States[state.Id].Hash == TauntState;
}
