namespace Pexa.Common.Character;

/// <summary>The latest camera shake that this character caused.</summary>
[Sync]
public struct CharacterCameraShakeComponent : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 EpicenterPosition;

    [Sync]
    public NetworkTick BeginTick;

    [Sync]
    public NetworkTick EndTick;

    [Sync]
    public int ShakePresetID;
}

/// <summary>A shake of the character's own body.</summary>
[Sync]
public struct CharacterShakeComponent : IComponent
{
    [Sync]
    public NetworkTick BeginTick;

    [Sync]
    public int PresetID;
}
