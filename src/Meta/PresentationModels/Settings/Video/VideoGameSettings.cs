/*
 * Turns setting numbers into a QualityPreset and back, and routes each change by its kind. Window
 * mode and resolution are read from the window and sent to it, vsync is stored and then applied,
 * and the other settings go through SetQuality, which stores them all together. ApplyQuality then
 * hands the quality manager a matching preset or one built from the values. Every path ends by
 * raising _onUpdate, on which the observables read the state again. Stored values take effect at
 * startup through Initialize.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Quality;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Stores the graphics settings, and applies them to the window and the renderer. The window itself keeps its mode and
/// size. Until the player changes a quality setting, the quality is the one that the preset corrector had picked when the
/// game started.
/// </summary>
public sealed class VideoGameSettings(
    IKeyRoutingVariableStorage storage,
    IQualityManager quality,
    AutoPresetDetector detector,
    IAppSettings<PlatformGraphicSettings> platform,
    IAppSettings<QualityConstantSettings> constants,
    IGameWindow? window = null
) : IVideoGameSettings, IInitializable
{
    /// <summary>
    /// The keys of the stored values. After a change of key, the old value is no longer found and
    /// the default applies.
    /// </summary>
    const string VSYNC = "vsnc",
        TEXTURES = "txts",
        SHADOWS = "shws",
        ANTI_ALIASING = "anls",
        BLOOM = "bloo",
        AMBIENT_OCCLUSION = "ao",
        COLOR_CORRECTION = "cco",
        RENDER_SCALE = "rnsc",
        FPS = "fps";

    /// <summary>Whether the player has changed a quality setting.</summary>
    const string ChosenKey = "vchs";

    /// <summary>
    /// Must stay above the two arrays, because static fields are initialized in the order of the
    /// text.
    /// </summary>
    static readonly ILookup<bool, GraphicsSettingType> Types = Enum.GetValues<GraphicsSettingType>()
        .ToLookup(type => type.IsOfWindow());
    static readonly GraphicsSettingType[] WindowSettings = [.. Types[true]];
    static readonly GraphicsSettingType[] QualitySettings = [.. Types[false]];

    readonly ReactiveEvent<Unit> _onUpdate = new();

    /// <summary>
    /// MatchingPreset counts from 0 and gives -1 for no match, so adding 1 yields 0 for none and 1
    /// for the first preset.
    /// </summary>
    public IObservable<int> QualityPreset =>
        _onUpdate.Prepend(Unit.Default).Select(_ => MatchingPreset() + 1).DistinctUntilChanged();
    public int PresetOptionsCount => quality.GetPresets().Count;
    public IReadOnlyList<int> FpsOptions => constants.Settings.FpsValues;
    public IReadOnlyList<float> RenderScaleOptions => constants.Settings.RenderScaleValues;
    /// <summary>
    /// Computed on first use and then kept, so the indexes of the options stay stable.
    /// </summary>
    public IReadOnlyList<ResolutionDefinition> ResolutionOptions =>
        field ??= window == null ? [] : GetResolutions(window);

    public IReadOnlyList<GraphicsSettingType> AvailableSettings =>
        field ??= [.. PlatformSettings.Except(window == null ? WindowSettings : [])];

    GraphicsSettingType[] PlatformSettings =>
        Device.IsMobile ? platform.Settings.MobileSettings : platform.Settings.PcSettings;

    bool IsQualityChosen => storage.GetBool(ChosenKey, false);

    public void Initialize()
    {
        ApplyQuality();
        ApplyVsync();
    }

    /// <summary>
    /// The prepended item takes the present value as the base for comparison, and Skip drops it.
    /// Subscribers hear of later changes to this setting, not of its value at the start.
    /// </summary>
    public IObservable<Unit> OnSettingUpdated(GraphicsSettingType type) =>
        _onUpdate.Prepend(Unit.Default).DistinctUntilChanged(_ => GetSetting(type)).Skip(1);

    public int GetSetting(GraphicsSettingType type)
    {
        // These two need a window. Without one, DefaultOf throws for them, and AvailableSettings
        // leaves them out.
        if (window != null && type == GraphicsSettingType.WindowMode)
            return (int)window.Shape.Mode;
        if (window != null && type == GraphicsSettingType.Resolution)
            return ResolutionOf(window);
        // Stored quality values count only once the player has chosen; before that, the detector's
        // preset decides. The clamp handles a list that has become shorter: a stored 5 with three
        // options gives 2. The inner Max keeps the upper limit at 0 for an empty list, as Clamp
        // throws if it is below the lower one.
        var defaultValue = DefaultOf(type);
        var isStored = IsQualityChosen || type.IsOfWindow();
        return isStored
            ? Math.Clamp(storage.GetInt(KeyOf(type), defaultValue), 0, Math.Max(0, OptionCount(type) - 1))
            : defaultValue;
    }

    public void SetSetting(GraphicsSettingType type, int value)
    {
        // An unchanged value is not stored either, so it doesn't mark the quality as chosen.
        if (value == GetSetting(type))
            return;
        switch (type)
        {
            case GraphicsSettingType.WindowMode:
                Show(new WindowShape((WindowMode)value));
                break;
            case GraphicsSettingType.Resolution:
                // A window without borders always has the screen's own size.
                var isWindow = window?.Shape.Mode == WindowMode.Window;
                var size = ResolutionOptions[value];
                Show(new WindowShape(isWindow ? WindowMode.Window : WindowMode.Fullscreen, size.Width, size.Height));
                break;
            case GraphicsSettingType.Vsync:
                Store(type, value);
                ApplyVsync();
                break;
            default:
                // Stores the other settings with their present values too, because the detector's
                // defaults no longer apply after the first choice.
                SetQuality(other => other == type ? value : GetSetting(other));
                break;
        }
    }

    public void SetQualityPreset(int presetIndex)
    {
        // The preset 0 becomes index -1, which finds nothing, as does a number beyond the last
        // preset.
        if (quality.GetPresets().ElementAtOrDefault(presetIndex - 1) is { } preset)
            SetQuality(type => ValueIn(preset, type));
    }

    public void ResetSettings()
    {
        // Clearing the flag is enough for the quality: the old numbers stay stored but are
        // ignored. Vsync doesn't depend on the flag and is set to 0 itself.
        storage.SetValue(ChosenKey, false);
        Store(GraphicsSettingType.Vsync, 0);
        ApplyQuality();
        ApplyVsync();
        if (window != null)
            Show(window.FirstShape);
    }

    void Store(GraphicsSettingType type, int value) => storage.SetValue(KeyOf(type), value);

    void SetQuality(Func<GraphicsSettingType, int> valueOf)
    {
        foreach (var type in QualitySettings)
            Store(type, valueOf(type));
        // Must follow the loop, since valueOf may call GetSetting, which reads the defaults until
        // the flag is set. Set earlier, it would bring back old numbers left from before a reset.
        storage.SetValue(ChosenKey, true);
        ApplyQuality();
    }

    void ApplyQuality()
    {
        // Prefers the manager's own preset, which also brings its values for settings that aren't
        // offered. With no match, the index -1 yields null and the built preset is used.
        quality.SetCorePreset(quality.GetPresets().ElementAtOrDefault(MatchingPreset()) ?? ToPreset());
        _onUpdate.Raise();
    }

    void ApplyVsync()
    {
        window?.WaitForScreen(IsOn(GraphicsSettingType.Vsync));
        _onUpdate.Raise();
    }

    void Show(WindowShape shape)
    {
        window?.Show(shape);
        _onUpdate.Raise();
    }

    /// <summary>
    /// The index of the preset that matches the present settings, or -1. Settings that aren't offered are not compared.
    /// </summary>
    int MatchingPreset()
    {
        var current = ToPreset();
        // If several presets agree in the compared settings, the first one wins.
        return quality.GetPresets().ToList().FindIndex(preset => preset.CompareQuality(current, AvailableSettings));
    }

    QualityPreset ToPreset()
    {
        // Starts from the detected preset, so properties not set here keep its values. The shadow
        // setting decides both the shader quality and the name of the quality level.
        var shadows = (ShaderQuality)GetSetting(GraphicsSettingType.Shadows);
        return detector.GetBestPreset() with
        {
            RenderScale = RenderScaleOptions[GetSetting(GraphicsSettingType.RenderScale)],
            TargerFrameRate = FpsOptions[GetSetting(GraphicsSettingType.Fps)],
            ShaderQuality = shadows,
            QualityLevel = shadows.ToString(),
            TextureQuality = (TextureQuality)GetSetting(GraphicsSettingType.Textures),
            Antialiasing = (AntialiasingQuality)GetSetting(GraphicsSettingType.AntiAliasing),
            Bloom = IsOn(GraphicsSettingType.Bloom),
            AmbientOcclusion = IsOn(GraphicsSettingType.AmbientOcclusion),
            ColorCorrection = IsOn(GraphicsSettingType.ColorCorrection),
        };
    }

    bool IsOn(GraphicsSettingType type) => GetSetting(type) > 0;

    int DefaultOf(GraphicsSettingType type) =>
        type switch
        {
            GraphicsSettingType.Vsync => 0,
            _ => ValueIn(detector.GetBestPreset(), type),
        };

    /// <summary>
    /// The reverse of ToPreset: enums become their numbers, switches 0 or 1, and scale and frame
    /// rate the index of the nearest option.
    /// </summary>
    int ValueIn(QualityPreset preset, GraphicsSettingType type) =>
        type switch
        {
            GraphicsSettingType.Textures => (int)preset.TextureQuality,
            GraphicsSettingType.Shadows => (int)preset.ShaderQuality,
            GraphicsSettingType.AntiAliasing => (int)preset.Antialiasing,
            GraphicsSettingType.Bloom => Convert.ToInt32(preset.Bloom),
            GraphicsSettingType.AmbientOcclusion => Convert.ToInt32(preset.AmbientOcclusion),
            GraphicsSettingType.ColorCorrection => Convert.ToInt32(preset.ColorCorrection),
            GraphicsSettingType.RenderScale => IndexOfNearest(
                RenderScaleOptions,
                scale => Math.Abs(scale - preset.RenderScale)
            ),
            GraphicsSettingType.Fps => IndexOfNearest(FpsOptions, rate => Math.Abs(rate - preset.TargerFrameRate)),
            _ => throw new ArgumentException($"Setting {type} is not part of preset"),
        };

    /// <summary>
    /// The three-step settings take 0 to 2, the switches 0 or 1. GetSetting clamps to this, so a
    /// new level must be counted here.
    /// </summary>
    int OptionCount(GraphicsSettingType type) =>
        type switch
        {
            GraphicsSettingType.RenderScale => RenderScaleOptions.Count,
            GraphicsSettingType.Fps => FpsOptions.Count,
            GraphicsSettingType.Textures or GraphicsSettingType.Shadows or GraphicsSettingType.AntiAliasing => 3,
            _ => 2,
        };

    ResolutionDefinition[] GetResolutions(IGameWindow gameWindow)
    {
        var screen = new ResolutionDefinition(gameWindow.ScreenSize.Width, gameWindow.ScreenSize.Height);
        var reported = gameWindow.ScreenSizes.Select(size => new ResolutionDefinition(size.Width, size.Height));
        var usual = constants.Settings.ResolutionValues.Where(size =>
            size.Width <= screen.Width && size.Height <= screen.Height
        );
        // Uses the configured sizes that fit the screen only if the window reports none. Union
        // adds the screen's and the first window's size without repeating equal entries, and a
        // width of 0 is filtered out.
        return
        [
            .. (gameWindow.ScreenSizes.Count > 0 ? reported : usual)
                .Union([screen, new(gameWindow.FirstShape.Width, gameWindow.FirstShape.Height)])
                .Where(size => size.Width > 0)
                .OrderBy(size => size.Width)
                .ThenBy(size => size.Height),
        ];
    }

    int ResolutionOf(IGameWindow gameWindow)
    {
        // A shape without a width counts as having the screen's size. The nearest option has the
        // smallest sum of differences: for 1300x730, 1280x720 is off by 30 and 1366x768 by 104, so
        // the former is chosen.
        var (width, height) = gameWindow.Shape is { Width: > 0 } shape
            ? (shape.Width, shape.Height)
            : gameWindow.ScreenSize;
        return IndexOfNearest(
            ResolutionOptions,
            size => MathF.Abs((float)size.Width - width) + MathF.Abs((float)size.Height - height)
        );
    }

    /// <summary>
    /// The list must not be empty, or MinBy throws. On a tie the first option wins. For a rate of
    /// 50 among 30, 60 and 120, the distances are 20, 10 and 70, which gives index 1.
    /// </summary>
    static int IndexOfNearest<T>(IReadOnlyList<T> options, Func<T, float> distance) =>
        options.Index().MinBy(option => distance(option.Item)).Index;

    /// <summary>
    /// Window mode and resolution have no key, since they are not stored here.
    /// </summary>
    static string KeyOf(GraphicsSettingType type) =>
        type switch
        {
            GraphicsSettingType.Vsync => VSYNC,
            GraphicsSettingType.Textures => TEXTURES,
            GraphicsSettingType.Shadows => SHADOWS,
            GraphicsSettingType.AntiAliasing => ANTI_ALIASING,
            GraphicsSettingType.Bloom => BLOOM,
            GraphicsSettingType.AmbientOcclusion => AMBIENT_OCCLUSION,
            GraphicsSettingType.ColorCorrection => COLOR_CORRECTION,
            GraphicsSettingType.RenderScale => RENDER_SCALE,
            GraphicsSettingType.Fps => FPS,
            _ => throw new ArgumentException($"Not supported type {type}"),
        };
}
