using System.Numerics;
using Engine.Entities;

namespace Pexa.Common.RPC;

/// <summary>Tells a client where its character comes into the level.</summary>
public struct RespawnPositionRPC : IComponent
{
    public Vector3 Position;
    public Quaternion Rotation;
}
