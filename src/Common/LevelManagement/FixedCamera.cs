namespace Pexa.Common.LevelManagement;

/// <summary>Marks the position of the camera while the camera rig is off.</summary>
public struct FixedCameraPosition : IComponent;

/// <summary>Field of view in degrees while the camera rig is off; without it, the field of view stays as it
/// is.</summary>
public struct CustomCameraFov : IComponent
{
    public float Value;
}

/// <summary>How steeply the camera looks down on the hero that it follows, in degrees, unless the player turns
/// it.</summary>
public struct CameraPitch : IComponent
{
    public float Value;
}

/// <summary>Camera for the map's picture in the menus, for levels whose own camera is too near for that.</summary>
public struct MapPictureCamera : IComponent
{
    /// <summary>Field of view in degrees.</summary>
    public float Fov;
}
