/*
 * Frames the heroes and owns the texture that the camera draws them into. The texture is created
 * on first use and only resized afterwards. UpdateCenter scales and shifts the projection for a
 * holder and remembers the framing; ResetCenter forgets that holder and goes back to the last
 * framing in the list, or to the camera's own projection if none is left.
 */
using Engine.Maths;
using Pexa.Client.Rendering;

namespace Pexa.Meta.CharacterRenderer;

public sealed partial class CharacterRenderer
{
    sealed record Framing(object? Holder, Vector2 Center, float RelativeHeight);

    /// <summary>
    /// Ordered by when each holder first set a framing, with one entry for each. An update keeps
    /// the holder's place, so the last entry is the newest holder and not the newest update.
    /// </summary>
    readonly List<Framing> _centerPriority = [];
    readonly Camera _camera = Studio.NewCamera("CharacterRenderer", MenuLayer.Index);
    RenderTexture? _renderTexture;

    public RenderTexture RenderTexture
    {
        get
        {
            if (_renderTexture == null)
                SetFullScreen();
            return _renderTexture!;
        }
    }

    public void Initialize()
    {
        _camera.FieldOfView = settings.CameraFOV;
        _camera.Position = settings.CameraPosition;
        _camera.Rotation = Euler.Zxy(settings.CameraRotation * Euler.ToRadians);
        _camera.Enabled = false;
    }

    public void SetFullScreen()
    {
        var size = ui.Picture.Screen * settings.RenderTextureScreenMultiplierMobile;
        var maxHeight = settings.MaxRendererTextureHeightMobile;
        // Limits the height but keeps the screen's aspect: a screen of 1000 by 2000 with a
        // multiplier of 1 and a limit of 1000 gives 500 by 1000.
        if (MathF.Ceiling(size.Y) > maxHeight)
            size = new Vector2(ui.Picture.Screen.X / ui.Picture.Screen.Y * maxHeight, maxHeight);
        UseTexture(size);
    }

    public void SetCustomTexture() => UseTexture(settings.RendererTextureCustomSizeMobile);

    public void ClearRenderTexture() => _renderTexture?.Release();

    public void UpdateCenter(object? holder, Vector2 center, float relativeHeight)
    {
        var framing = new Framing(holder, center, relativeHeight);
        Apply(framing);
        // Without a holder the framing is applied but not remembered, so the next ResetCenter
        // replaces it.
        if (holder == null)
            return;
        var index = _centerPriority.FindIndex(known => ReferenceEquals(known.Holder, holder));
        if (index >= 0)
            _centerPriority[index] = framing;
        else
            _centerPriority.Add(framing);
    }

    public void ResetCenter(object holder)
    {
        _centerPriority.RemoveAll(known => ReferenceEquals(known.Holder, holder));
        if (_centerPriority.Count == 0)
            ResetCamera();
        else
            Apply(_centerPriority[^1]);
    }

    public void ResetCamera() => _camera.Projection = null;

    public void SetCustomCamera() => UpdateCenter(null, new Vector2(0.5f), settings.CustomScreenSizeMultiplier);

    void Apply(Framing framing)
    {
        // Drops the earlier framing first, so that its factors don't multiply with the new ones.
        ResetCamera();
        // Reading RenderTexture creates it at full screen size if there is none yet. The cast
        // keeps the aspect from being cut to a whole number.
        var projection = _camera.ProjectionFor((float)RenderTexture.Width / RenderTexture.Height);
        projection.M11 *= framing.RelativeHeight;
        projection.M22 *= framing.RelativeHeight;
        // Turns a share of the picture from 0 to 1 into the projection's range from -1 to 1: 0.5
        // gives no shift, and 0.75 gives 0.5, which is a quarter of the width.
        projection.M31 = (framing.Center.X - 0.5f) * 2;
        projection.M32 = (framing.Center.Y - 0.5f) * 2;
        _camera.Projection = projection;
    }

    /// <summary>
    /// Creates or resizes the texture. There is only one for all sizes, so that views which show it already needn't
    /// change.
    /// </summary>
    void UseTexture(Vector2 size)
    {
        // Rounds up, and makes a size of 0 at least one pixel.
        var width = Math.Max(1, (int)MathF.Ceiling(size.X));
        var height = Math.Max(1, (int)MathF.Ceiling(size.Y));
        if (_renderTexture != null)
        {
            _renderTexture.Resize(width, height);
            return;
        }
        _renderTexture = new RenderTexture("CharacterRenderer", width, height)
        {
            DepthBits = settings.RendererTextureDepth,
            Samples = Studio.Samples,
            HasMips = false,
        };
        _camera.Target = _renderTexture;
        ui.Picture.Cameras.Add(_camera);
    }
}
