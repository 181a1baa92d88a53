using Engine.Entities;
using Engine.Netcode;
using Engine.Rendering;

namespace Pexa.Common.LevelManagement.Bounds;

/// <summary>On a character: the latest wish to see its outline. A wish counts for the tick that it names.</summary>
public struct AreaOutlineComponent : IComponent
{
    public bool IsVisableInLastUpdate;
    public NetworkTick LastTick;
    public Color Color;
}
