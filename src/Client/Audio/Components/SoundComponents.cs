using Engine.Audio;
using Pexa.Common.Enums;
using Pexa.Generated;

namespace Pexa.Client.Audio;

/// <summary>A sound that is wanted; the index names its definition.</summary>
public struct Sound : IComponent
{
    public int Index;
}

/// <summary>Given to the sound once, when it is made.</summary>
public struct Volume : IComponent
{
    public float Value;
}

/// <summary>The sound goes along with an entity.</summary>
public struct TrackPosition : IComponent
{
    public Entity Target;
}

/// <summary>The character that the sound belongs to.</summary>
public struct AudioCharacterLink : IComponent
{
    public Entity CharacterEntity;
}

/// <summary>What is to be sent to the sound's parameters, in the order of its definition.</summary>
public struct FloatParameter : IBufferElement
{
    public float Value;
}

/// <summary>What was sent last.</summary>
public struct AudioFloatParameter : IBufferElement
{
    public ParameterId ParameterID;
    public float CurrentValue;
}

/// <summary>The skin and voice of its character are still to be sent.</summary>
public struct AudioCharacterSkin : IComponent;

/// <summary>The skin of an item is still to be sent; 0 takes it from the character.</summary>
public struct AudioPickupSkin : IComponent
{
    public int PickupType;
    public int PickupSkinId;
}

/// <summary>The ground below it is still to be sent.</summary>
public struct AudioSurface : IComponent
{
    public SurfaceType Type;
}

/// <summary>The copy that plays. It outlives its entity until it is let go.</summary>
public struct AudioSound : IComponent, ICleanup
{
    public EventInstance Event;
}

/// <summary>The sound was started; without this it starts anew.</summary>
public struct Play : IComponent;

/// <summary>Whoever made the sound ends it too.</summary>
public struct AudioManualDestroy : IComponent;
