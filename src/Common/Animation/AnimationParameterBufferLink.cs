namespace Pexa.Common.Animation;

/// <summary>On what is animated for a character, its body or what it holds: whose parameters drive the animator.</summary>
public struct AnimationParameterBufferLink : IComponent
{
    public Entity Value;
}

/// <summary>On the visual of a held item that has an animator: it follows the character's parameters for pickups.</summary>
public struct AnimatedPickupVisual : IComponent;
