using Engine.Entities;

namespace Pexa.Common.GameFlow;

/// <summary>From a client: its player is ready for the round.</summary>
public struct ReadyRpc : IComponent;
