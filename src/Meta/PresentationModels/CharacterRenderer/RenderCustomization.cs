/*
 * Describes a preview as a plain value and carries it out on a character renderer. The Display
 * methods fill in the fields that their kind of preview needs, and ApplyRenderCustomization turns
 * the value into calls. A hero and a pickup take turns: each case removes the one before it shows
 * the other.
 */
using System.Numerics;
using Engine.Maths;

namespace Pexa.Meta.PresentationModels;

public enum RenderCustomizationType
{
    Character,
    Pickup,
    Animation,
}

/// <summary>What a screen wants previewed: a slot's hero, a pickup, or the hero in a taunt.</summary>
/// <param name="CharacterId">The hero's slot.</param>
/// <param name="PickupRotation">Degrees.</param>
/// <param name="TimeStep">Seconds into the taunt.</param>
public readonly record struct RenderCustomization(
    RenderCustomizationType Type,
    int CharacterId = 0,
    int Pickup = 0,
    int PickupSkin = 0,
    int Animation = 0,
    bool MuteAnimationSound = false,
    float PickupScale = 1,
    Vector3 PickupPosition = default,
    Vector3 PickupRotation = default,
    float TimeStep = 0
)
{
    /// <summary>
    /// Means the hero in slot 0, as CharacterId keeps its default.
    /// </summary>
    public static RenderCustomization DisplayCharacter() => new(RenderCustomizationType.Character);

    public static RenderCustomization DisplayAnimation(
        int characterId,
        int animation,
        float timeStep = 0,
        bool muteAnimationSound = false
    ) =>
        new(
            RenderCustomizationType.Animation,
            characterId,
            Animation: animation,
            MuteAnimationSound: muteAnimationSound,
            TimeStep: timeStep
        );

    /// <summary>
    /// CharacterId stays 0, so applying this preview removes the hero of slot 0 and leaves other
    /// slots alone.
    /// </summary>
    public static RenderCustomization DisplayPickup(
        int pickup,
        int pickupSkin,
        float pickupScale = 1,
        Vector3 pickupPosition = default,
        Vector3 pickupRotation = default
    ) =>
        new(
            RenderCustomizationType.Pickup,
            Pickup: pickup,
            PickupSkin: pickupSkin,
            PickupScale: pickupScale,
            PickupPosition: pickupPosition,
            PickupRotation: pickupRotation
        );
}

public static class RenderCustomizationHelper
{
    /// <summary>
    /// Never calls SetCharacter, so the slot must already have been given its hero; LoadCharacter
    /// shows the one that it remembers.
    /// </summary>
    public static void ApplyRenderCustomization(this ICharacterRenderer renderer, RenderCustomization wanted)
    {
        var slot = wanted.CharacterId;
        switch (wanted.Type)
        {
            case RenderCustomizationType.Character:
                renderer.UnloadPickup();
                renderer.LoadCharacter(slot);
                // Ends a taunt that an earlier Animation preview may have started in this slot.
                renderer.StopTaunt(slot);
                break;
            case RenderCustomizationType.Pickup:
                renderer.UnloadCharacter(slot);
                // The preview holds degrees, but the conversion takes radians: 90 degrees becomes
                // about 1.57.
                var rotation = Euler.Zxy(wanted.PickupRotation * Euler.ToRadians);
                renderer.SetPickup(
                    wanted.Pickup,
                    wanted.PickupSkin,
                    wanted.PickupScale,
                    wanted.PickupPosition,
                    rotation
                );
                break;
            case RenderCustomizationType.Animation:
                renderer.UnloadPickup();
                renderer.LoadCharacter(slot);
                // This can directly follow the request to load, because ShowTaunt itself waits for
                // the hero.
                renderer.ShowTaunt(wanted.Animation, wanted.TimeStep, slot, wanted.MuteAnimationSound);
                break;
            // An unknown type is only logged, and the renderer keeps showing what it had.
            default:
                Log.Info($"Can't display type: {wanted.Type}");
                break;
        }
    }
}
