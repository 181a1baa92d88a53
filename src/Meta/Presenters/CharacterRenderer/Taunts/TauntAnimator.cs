using Engine.Animation;

namespace Pexa.Meta.CharacterRenderer;

/// <param name="StanceId">The taunt.</param>
/// <param name="Id">The slot.</param>
/// <param name="StartTime">Seconds into the taunt.</param>
public record struct ShowTauntRequest(int StanceId, int Id, float StartTime, bool MuteSounds) : IComponent;

public record struct StopTauntRequest(int Id) : IComponent;

/// <summary>On a body: the share of its taunt to skip, once the animator has entered the taunt.</summary>
public record struct TauntTimeStepComponent(float TimeStep) : IComponent;

/// <summary>What the taunt systems know of a hero's animator.</summary>
static class TauntAnimator
{
    public static readonly uint Activate = AnimatorHash.Of("Activate_Taunt_ForMetaOnly");
    public static readonly uint Deactivate = AnimatorHash.Of("Deactivate_Taunt_ForMetaOnly");
    public static readonly uint InGameMenu = AnimatorHash.Of("InGameMenu");
    public static readonly ParameterKey Looping = new("Taunt_Looping_ForMetaOnly");

    static readonly uint TauntState = AnimatorHash.Of("Taunt_General");

    /// <summary>False too where there is no body.</summary>
    public static bool IsTaunting(World world, Entity body) =>
        world.TryBuffer<AnimatorLayer>(body) is { Length: > 0 } layers && IsTaunt(layers[0], layers[0].State.Source);

    /// <summary>In the taunt, or on the way into it, and not on the way out.</summary>
    public static bool HeadsForTaunt(World world, Entity body)
    {
        var layer = world.Buffer<AnimatorLayer>(body)[0];
        return IsTaunt(layer, layer.State.Destination.Id >= 0 ? layer.State.Destination : layer.State.Source);
    }

    public static ref LayerState StateOf(World world, Entity body) => ref world.Buffer<AnimatorLayer>(body)[0].State;

    /// <summary>Seconds as a share of a taunt's length.</summary>
    public static float ShareOf(float seconds, float duration) => duration > 0 ? seconds / duration : 0;

    static bool IsTaunt(in AnimatorLayer layer, PlayedState state) =>
        state.Id >= 0 && layer.Controller.Layers[layer.LayerIndex].States[state.Id].Hash == TauntState;
}
