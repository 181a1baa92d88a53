namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>Marks an entity whose state machine controls platforms, until all of them have been found among its
/// slots.</summary>
public struct MovingPlatformSMProviderTag : IComponent;
