using Engine.Entities;

namespace Engine.Content;

/// <summary>The loaded scene that an entity belongs to and goes with.</summary>
public struct SceneTag(Entity sceneEntity) : IComponent
{
    public Entity SceneEntity = sceneEntity;
}

/// <summary>Which authored scene, and which part of it, an entity came from.</summary>
public struct SceneSection(Hash128 sceneGuid, int section = 0) : IComponent
{
    public Hash128 SceneGUID = sceneGuid;
    public int Section = section;
}
