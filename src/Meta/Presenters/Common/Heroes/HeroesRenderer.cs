namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Shows the renderer's picture on the whole screen, with the hero framed in one rectangle of the view.
/// </summary>
public sealed class HeroesRenderer : UIElementBase
{
    const float QuietSeconds = 0.2f;

    /// <summary>Holds no framing. Resetting it applies the newest one.</summary>
    static readonly object Nobody = new();

    ICharacterRenderer _characterRenderer = null!;

    public RawImage HeroImage { get; set; } = null!;

    /// <summary>
    /// Rectangle in which the hero is framed; this object's own unless there is an object named HeroArea.
    /// </summary>
    public RectTransform? HeroArea { get; set; }

    /// <summary>Whether to use the small picture of a fixed size, which stays in its own rectangle.</summary>
    public bool UseCustomTexture { get; set; }
    public bool OnlyShowTaunt { get; set; }
    public bool UnloadOnDisable { get; set; }

    public void SetDependency(ICharacterRenderer characterRenderer) => _characterRenderer = characterRenderer;

    /// <summary>
    /// Frames the hero again, after the rectangle has been moved. A view that has framed them since, such as a window
    /// above this one, keeps the picture.
    /// </summary>
    public void Reframe() =>
        OnDisableDisposables.Add(
            Streams
                .EndOfFrame()
                .Subscribe(_ =>
                {
                    UpdateFullScreen();
                    _characterRenderer.ResetCenter(Nobody);
                })
        );

    protected override void OnEnabled()
    {
        HeroImage.Enabled = false;
        OnDisableDisposables.Add(Streams.EndOfFrame().Subscribe(_ => Initialize()));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _characterRenderer.StopTaunt();
        _characterRenderer.ResetCenter(this);
        if (UnloadOnDisable)
            _characterRenderer.UnloadCharacter();
    }

    void Initialize()
    {
        if (UseCustomTexture)
        {
            _characterRenderer.SetCustomTexture();
            _characterRenderer.SetCustomCamera();
            HeroImage.Texture = _characterRenderer.RenderTexture;
        }
        else
        {
            UpdateFullScreen();
            var resized = Streams.Watch(() => Stage.Picture.Screen).Skip(1).Debounce(QuietSeconds, unscaled: true);
            OnDisableDisposables.Add(resized.Subscribe(_ => UpdateFullScreen()));
        }
        OnDisableDisposables.Add(IsVisible().Subscribe(isVisible => HeroImage.Enabled = isVisible));
    }

    /// <summary>
    /// Whether the picture is shown. With <see cref="OnlyShowTaunt"/> it appears when a taunt begins, and stays for
    /// as long as the hero is loaded.
    /// </summary>
    IObservable<bool> IsVisible() =>
        OnlyShowTaunt
            ? _characterRenderer
                .TauntPlayingState()
                .CombineLatest(
                    _characterRenderer.LoadedStatus(),
                    (isTaunting, status) => status == SkinLoadedStatus.Loaded && (isTaunting || HeroImage.Enabled)
                )
            : _characterRenderer.IsHeroOrPickupLoaded(0);

    void UpdateFullScreen()
    {
        var image = HeroImage.Rect;
        var canvas = image.Canvas!;
        image.AnchorMin = image.AnchorMax = image.Pivot = new Vector2(0.5f);
        image.SizeDelta = canvas.Rect.Size / image.Parent!.TotalScale;
        image.Position = canvas.ToWorld(canvas.Rect.Rect.Center);
        _characterRenderer.SetFullScreen();
        HeroImage.Texture = _characterRenderer.RenderTexture;

        var area = QuorlRectTransformUtility.RectTransformToScreenSpace(HeroArea ?? Object.Get<RectTransform>()!);
        _characterRenderer.UpdateCenter(this, area.Center / canvas.ScreenSize, area.Size.Y / canvas.ScreenSize.Y);
    }
}
