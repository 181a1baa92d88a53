using Engine.Entities;

namespace Engine.Netcode;

/// <summary>On what belongs to a player: switched on in the world in which that player sits.</summary>
public struct OwnerIsLocal : IComponent, IEnableable;
