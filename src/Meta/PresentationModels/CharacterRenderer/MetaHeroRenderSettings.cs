namespace Pexa.Meta.PresentationModels;

/// <summary>Where the camera of the menus' heroes stands, how fine their picture is, and how they turn.</summary>
public sealed class MetaHeroRenderSettings
{
    public Vector3 CameraPosition { get; set; }
    public Vector3 CameraRotation { get; set; }
    public int CameraFOV { get; set; }

    /// <summary>The relative height of a hero in a texture of the custom size.</summary>
    public float CustomScreenSizeMultiplier { get; set; }
    public float RenderTextureScreenMultiplierPc { get; set; }
    public int MaxRendererTextureHeightPc { get; set; }
    public Vector2 RendererTextureCustomSizePc { get; set; }
    public float RenderTextureScreenMultiplierMobile { get; set; }
    public int MaxRendererTextureHeightMobile { get; set; }
    public Vector2 RendererTextureCustomSizeMobile { get; set; }
    public int RendererTextureDepth { get; set; }

    /// <summary>Degrees a pixel.</summary>
    public float MouseRotateSensitivity { get; set; }

    /// <summary>Degrees a second at full stick.</summary>
    public float GamepadRotateSensitivity { get; set; }
    public float RotationDeceleration { get; set; } = 360;
    public float RotationMaxEndSpeed { get; set; } = 360;

    /// <summary>Seconds between two plays.</summary>
    public float TauntAnimationLoopInterval { get; set; } = 1;
}
