namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Where the character stood when a movement taken from an animation began.</summary>
[Sync]
public struct CharacterRootMotionComponent() : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 RootMotionStartPosition;

    [Sync(Quantization = 1000)]
    public Quaternion RootMotionStartRotation = Quaternion.Identity;
}
