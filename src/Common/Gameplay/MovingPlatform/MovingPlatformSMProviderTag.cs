namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>On an entity whose machine drives platforms, until it has found them all among its slots.</summary>
public struct MovingPlatformSMProviderTag : IComponent;
