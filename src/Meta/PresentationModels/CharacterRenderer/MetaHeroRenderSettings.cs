using System.Numerics;

namespace Pexa.Meta.PresentationModels;

/// <summary>Where the renderer's camera stands, how large its texture is, and how
/// heroes turn under the player's hand.</summary>
public sealed class MetaHeroRenderSettings
{
    public Vector3 CameraPosition { get; set; }

    /// <summary>Degrees.</summary>
    public Vector3 CameraRotation { get; set; }
    public int CameraFOV { get; set; }

    /// <summary>The zoom for a texture of the custom size.</summary>
    public float CustomScreenSizeMultiplier { get; set; }

    // The "Mobile" sizes are used on every platform.
    public float RenderTextureScreenMultiplierPc { get; set; }
    public int MaxRendererTextureHeightPc { get; set; }
    public Vector2 RendererTextureCustomSizePc { get; set; }
    public float RenderTextureScreenMultiplierMobile { get; set; }
    public int MaxRendererTextureHeightMobile { get; set; }
    public Vector2 RendererTextureCustomSizeMobile { get; set; }
    public int RendererTextureDepth { get; set; }

    /// <summary>Degrees per pixel.</summary>
    public float MouseRotateSensitivity { get; set; }

    /// <summary>Degrees per second while the stick is pushed fully.</summary>
    public float GamepadRotateSensitivity { get; set; }
    public float RotationDeceleration { get; set; } = 360;
    public float RotationMaxEndSpeed { get; set; } = 360;

    /// <summary>Seconds between two plays of a previewed taunt.</summary>
    public float TauntAnimationLoopInterval { get; set; } = 1;
}
