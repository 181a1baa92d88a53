namespace Pexa.Client.Camera;

/// <summary>Request that makes the camera follow the local player's character.</summary>
public struct BindCameraToLocalPlayer : IComponent;
