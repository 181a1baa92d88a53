namespace Pexa.Client.Spectator;

/// <summary>Exists while the local player only looks on.</summary>
public struct Spectator : IComponent
{
    /// <summary>The character that the camera follows.</summary>
    public Entity Target;
}
