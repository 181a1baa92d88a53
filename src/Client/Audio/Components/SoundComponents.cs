using Engine.Audio;
using Pexa.Common.Enums;
using Pexa.Generated;

namespace Pexa.Client.Audio;

/// <summary>Request to play the sound with this index in the catalogue.</summary>
public struct Sound : IComponent
{
    public int Index;
}

/// <summary>Volume that a sound starts with.</summary>
public struct Volume : IComponent
{
    public float Value;
}

/// <summary>Makes a sound follow an entity.</summary>
public struct TrackPosition : IComponent
{
    public Entity Target;
}

/// <summary>Links a sound to its character.</summary>
public struct AudioCharacterLink : IComponent
{
    public Entity CharacterEntity;
}

/// <summary>Value for a parameter of the sound, in the order of its definition.</summary>
public struct FloatParameter : IBufferElement
{
    public float Value;
}

/// <summary>Parameter of the playing sound, and the value that it was last given.</summary>
public struct AudioFloatParameter : IBufferElement
{
    public ParameterId ParameterID;
    public float CurrentValue;
}

/// <summary>Marks a sound that hasn't been told the skin and voice of its character yet.</summary>
public struct AudioCharacterSkin : IComponent;

/// <summary>Marks a sound that hasn't been told the skin of an item yet; 0 means the item in the character's
/// hand.</summary>
public struct AudioPickupSkin : IComponent
{
    public int PickupType;
    public int PickupSkinId;
}

/// <summary>Marks a sound that hasn't been told the surface below it yet.</summary>
public struct AudioSurface : IComponent
{
    public SurfaceType Type;
}

/// <summary>The playing instance of a sound. It outlives its entity until a system releases it.</summary>
public struct AudioSound : IComponent, ICleanup
{
    public EventInstance Event;
}

/// <summary>Marks a sound that was started. Without this marker it starts again.</summary>
public struct Play : IComponent;

/// <summary>Marks a sound that isn't destroyed at its end, but by the code that made it.</summary>
public struct AudioManualDestroy : IComponent;
