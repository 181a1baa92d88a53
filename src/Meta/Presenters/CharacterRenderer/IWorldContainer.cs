using Engine.Entities;

namespace Pexa.Meta.CharacterRenderer;

public interface IWorldContainer
{
    /// <summary>Null lets go of a world that is about to end.</summary>
    void SetWorld(World? world);
}
