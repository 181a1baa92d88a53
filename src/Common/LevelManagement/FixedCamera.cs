namespace Pexa.Common.LevelManagement;

/// <summary>A place for the output camera while the rig is off.</summary>
public struct FixedCameraPosition : IComponent;

/// <summary>Degrees, while the rig is off; without it the angle stays as it is.</summary>
public struct CustomCameraFov : IComponent
{
    public float Value;
}

/// <summary>From here the map's picture for the menus is taken, where the level's camera stands too near for
/// that.</summary>
public struct MapPictureCamera : IComponent
{
    /// <summary>Degrees.</summary>
    public float Fov;
}
