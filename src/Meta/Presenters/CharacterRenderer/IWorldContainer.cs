using Engine.Entities;

namespace Pexa.Meta.CharacterRenderer;

public interface IWorldContainer
{
    /// <summary>Attaches this object to a world. Null detaches it from a world that is about to end.</summary>
    void SetWorld(World? world);
}
