namespace Pexa.Common.Character;

/// <summary>The entity that stands for one bone of the character's skeleton.</summary>
public struct BoneElement(Entity entity, PexaHumanBodyBones bone) : IBufferElement
{
    public Entity Entity = entity;
    public PexaHumanBodyBones Bone = bone;
}
