namespace Pexa.Common.Animation;

/// <summary>On an animated entity of a character, such as its body or a held item: the character whose parameters drive
/// the animator.</summary>
public struct AnimationParameterBufferLink : IComponent
{
    public Entity Value;
}

/// <summary>Marks the visual of a held item that has an animator. The animator gets the character's parameters for
/// pickups.</summary>
public struct AnimatedPickupVisual : IComponent;
