namespace Pexa.Client.Camera;

/// <summary>Asks the camera to follow the local player's character.</summary>
public struct BindCameraToLocalPlayer : IComponent;
