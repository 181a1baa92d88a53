/*
 * Gives the graphic its own copy of the source material and feeds it the blobs and the other
 * settings. Enabling makes the copy, and disabling drops it and forgets the last aspect ratio. On
 * each frame OnFrame sends the settings if asked to, then SetAspectRatio checks the shape of the
 * rect. A changed ratio is sent at once and sets _isDirty, which has all settings sent on the next
 * frame.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// Changes to a blob show only after the next SetMaterialParameters.
/// </summary>
public sealed class Metaball : IOwnedData
{
    public Vector2 Position { get; set; } = new(0.5f);
    public float Radius { get; set; } = 0.25f;
    public float Smoothness { get; set; } = 0.2f;
}

/// <summary>Draws a graphic as blobs that melt into each other.</summary>
public sealed class MetaballShapeEffector : SceneBehaviour
{
    /// <summary>
    /// Length of the arrays sent to the material. Of 20 blobs, the first 16 are drawn.
    /// </summary>
    const int MaxBalls = 16;

    Material? _runtimeMaterialInstance;
    /// <summary>
    /// Ratio last sent. A ratio of sizes isn't negative, so -1 means none has been sent yet.
    /// </summary>
    float _lastAspectRatio = -1;
    bool _isDirty;

    public Graphic? Graphic { get; set; }

    /// <summary>Rect whose aspect ratio the shape takes; this object's own if null.</summary>
    public RectTransform? AspectRatioReference { get; set; }
    public Material? SourceMaterial { get; set; }
    public Metaball[] Metaballs { get; set; } = [];
    public float Threshold { get; set; } = 0.5f;
    public float Smoothness { get; set; } = 0.001f;
    public float WarpScale { get; set; } = 5;
    public float WarpShapePower { get; set; } = 0.05f;
    public float WarpMetaballsPower { get; set; } = 0.015f;
    public Vector2 WarpSpeed { get; set; } = new(1, 0.2f);
    public Vector2 NoiseMetaballsSpeed { get; set; } = new(0.05f, 0.1f);
    public float NoiseMetaballsScale { get; set; } = 1;
    public float NoiseMetaballsStep { get; set; } = 0.86f;
    public float AspectRatio { get; set; } = 0.6f;
    public bool AutoSetAspectRatio { get; set; } = true;
    public bool RefreshOnEnable { get; set; } = true;
    /// <summary>
    /// If off, a setting changed from code needs a call of SetMaterialParameters to take effect.
    /// </summary>
    public bool RefreshOnUpdate { get; set; }

    /// <summary>
    /// Works on a copy so that other users of SourceMaterial keep their look. Does nothing if the
    /// copy exists, so it can be called repeatedly.
    /// </summary>
    public void TryAssignMaterial()
    {
        if (Graphic != null && SourceMaterial != null && _runtimeMaterialInstance == null)
            Graphic.Material = _runtimeMaterialInstance = SourceMaterial.Copy($"{SourceMaterial.Name} (Instance)");
    }

    public void SetMaterialParameters()
    {
        // Returns before _isDirty is cleared, so a pending refresh is kept until there is a
        // material.
        if (_runtimeMaterialInstance is not { } material)
            return;
        material.SetFloat("_BallsCount", Math.Min(Metaballs.Length, MaxBalls));
        SetEach(material, "_MetaballsPositionX", static ball => ball.Position.X);
        SetEach(material, "_MetaballsPositionY", static ball => ball.Position.Y);
        SetEach(material, "_MetaballsRadius", static ball => ball.Radius);
        SetEach(material, "_MetaballsSmoothness", static ball => ball.Smoothness);
        material.SetFloat("_Threshold", Threshold);
        material.SetFloat("_Smoothness", Smoothness);
        material.SetFloat("_WarpScale", WarpScale);
        material.SetFloat("_WarpShapePower", WarpShapePower);
        material.SetFloat("_WarpMetaballsPower", WarpMetaballsPower);
        material.SetFloat("_WarpSpeedX", WarpSpeed.X);
        material.SetFloat("_WarpSpeedY", WarpSpeed.Y);
        material.SetFloat("_NoiseMetaballsSpeedX", NoiseMetaballsSpeed.X);
        material.SetFloat("_NoiseMetaballsSpeedY", NoiseMetaballsSpeed.Y);
        material.SetFloat("_NoiseMetaballsScale", NoiseMetaballsScale);
        material.SetFloat("_NoiseMetaballsStep", NoiseMetaballsStep);
        material.SetFloat("_AspectRatio", AspectRatio);
        _isDirty = false;
    }

    public void SetAspectRatio()
    {
        if (AutoSetAspectRatio)
        {
            var size = (AspectRatioReference ?? Object.Get<RectTransform>()!).Size;
            // A rect of 300 by 200 gives 1.5. The fixed ratio avoids a division by zero while the
            // rect has no height.
            AspectRatio = size.Y == 0 ? 1.77f : size.X / size.Y;
        }
        if (AspectRatio == _lastAspectRatio || _runtimeMaterialInstance == null)
            return;
        _runtimeMaterialInstance.SetFloat("_AspectRatio", AspectRatio);
        // A ratio of 0, from a rect without width, isn't remembered, so it is sent again on each
        // frame until the rect has a size.
        if (AspectRatio != 0)
            _lastAspectRatio = AspectRatio;
        _isDirty = true;
    }

    public void CleanupMaterial()
    {
        // Resets the graphic only if this object gave it a material, so one set by others stays.
        if (_runtimeMaterialInstance != null)
            Graphic?.Material = null;
        _runtimeMaterialInstance = null;
    }

    /// <summary>
    /// A new copy starts with the values of the source, so the ratio must count as unsent even if
    /// the rect hasn't changed.
    /// </summary>
    public void CleanupCashedParameters() => _lastAspectRatio = -1;

    protected override void OnEnabled()
    {
        TryAssignMaterial();
        if (RefreshOnEnable)
            SetMaterialParameters();
    }

    protected override void OnFrame(in FrameTime time)
    {
        // Stands before SetAspectRatio, so a ratio found changed in this frame leads to the full
        // refresh in the next one.
        if (RefreshOnUpdate || _isDirty)
            SetMaterialParameters();
        SetAspectRatio();
    }

    protected override void OnDisabled()
    {
        CleanupMaterial();
        CleanupCashedParameters();
    }

    void SetEach(Material material, string property, Func<Metaball, float> value)
    {
        // The whole array is sent whatever the number of blobs; _BallsCount tells how many entries
        // are filled.
        Span<float> values = stackalloc float[MaxBalls];
        for (var i = 0; i < Math.Min(Metaballs.Length, MaxBalls); i++)
            values[i] = value(Metaballs[i]);
        material.SetFloats(property, values);
    }
}
