using Pexa.Common.Requests;

namespace Pexa.Client.Spectator;

/// <summary>Singleton that exists while the local player is a spectator.</summary>
public struct Spectator : IComponent
{
    /// <summary>The character that the camera follows.</summary>
    public Entity Target;

    /// <summary>Whose character that is.</summary>
    public Identity Watched;
}
