/*
 * Builds the rows of the video section: the quality preset first, then the separate settings, with
 * the finer ones under a second header. AddChoice and AddCheckbox only differ in the control they
 * create; both pass through Add, which ties one row to one setting in both directions. Every
 * setting is exchanged as an int, so a checkbox is on for a value above zero. The subscriptions
 * are handed to the SettingsBuilder.
 */
namespace Pexa.Meta.PresentationModels;

public sealed class VideoGameSettingsPresentationModel(IDialogDataQueue dialogs, IVideoGameSettings settings)
    : BaseSettingPresentationModel(dialogs, settings)
{
    static readonly LabelModel[] QualityLevels =
    [
        LabelModel.Alias("low"),
        LabelModel.Alias("medium"),
        LabelModel.Alias("high"),
    ];

    public override SettingSection Type => SettingSection.Video;

    protected override void AddRows(SettingsBuilder rows)
    {
        AddPreset(rows);
        AddChoice(
            GraphicsSettingType.WindowMode,
            "window_mode",
            Enum.GetNames<PcWindowMode>().Select(name => LabelModel.Alias(name))
        );
        AddCheckbox(GraphicsSettingType.Vsync, "vsync");
        AddChoice(
            GraphicsSettingType.Resolution,
            "resolution",
            settings.ResolutionOptions.Select(size => LabelModel.Literal($"{size.Width}x{size.Height}"))
        );
        AddChoice(GraphicsSettingType.Fps, "max_fps", settings.FpsOptions.Select(rate => new LabelModel(rate)));

        rows.AddHeader("section_advanced");
        // Scales are factors and are shown as whole percentages, so 0.75 becomes 75. Without the
        // rounding, a float product just below a whole number would lose one in the cast.
        AddChoice(
            GraphicsSettingType.RenderScale,
            "render_scale",
            settings.RenderScaleOptions.Select(scale => new LabelModel((int)MathF.Round(scale * 100)))
        );
        AddChoice(GraphicsSettingType.Textures, "texture", QualityLevels);
        AddChoice(GraphicsSettingType.Shadows, "shadows", QualityLevels);
        AddCheckbox(GraphicsSettingType.Bloom, "bloom");
        AddCheckbox(GraphicsSettingType.AmbientOcclusion, "ambient_occlusion");
        AddCheckbox(GraphicsSettingType.ColorCorrection, "color_correction");

        void AddChoice(GraphicsSettingType type, string title, IEnumerable<LabelModel> options) =>
            Add(
                rows,
                type,
                title,
                value => new ArrowControlModel(value, [.. options], LabelModel.Alias(title), showToggles: true)
            );

        void AddCheckbox(GraphicsSettingType type, string title) =>
            Add(
                rows,
                type,
                title,
                value => new RegulatoryCheckboxElementPresentationModel(value > 0, LabelModel.Alias(title))
            );
    }

    /// <summary>
    /// Adds the row of presets, with quality_user in front. A count of 3 gives quality_user,
    /// quality_0, quality_1 and quality_2, so quality_0 is at position 1.
    /// </summary>
    void AddPreset(SettingsBuilder rows)
    {
        var presets = Enumerable
            .Range(0, settings.PresetOptionsCount)
            .Select(number => LabelModel.Alias($"quality_{number}"));
        var row = new ArrowControlModel(0, [LabelModel.Alias("quality_user"), .. presets], LabelModel.Alias("quality"));
        // Marks changes that come from the settings. Without it, a callback raised within SetValue
        // would write the reported preset back through SetQualityPreset.
        var isUpdating = false;
        rows.Keep(settings.QualityPreset.Subscribe(ShowPreset));
        rows.AddSetting(row, "quality_desc", ApplyPreset);

        void ShowPreset(int preset)
        {
            isUpdating = true;
            row.SetValue(preset);
            isUpdating = false;
        }

        void ApplyPreset(int preset)
        {
            if (!isUpdating)
                settings.SetQualityPreset(preset);
        }
    }

    void Add(
        SettingsBuilder rows,
        GraphicsSettingType type,
        string title,
        Func<int, RegulatoryElementPresentationModel> create
    )
    {
        // The check comes before create is called, so a setting that is not available gets neither
        // a control nor a subscription.
        if (!settings.AvailableSettings.Contains(type))
            return;
        var row = rows.AddSetting(
            create(settings.GetSetting(type)),
            $"{title}_desc",
            value => settings.SetSetting(type, value)
        );
        // The notification is only a signal. The value is read again with GetSetting, the source
        // that also gave the row its first value.
        rows.Keep(settings.OnSettingUpdated(type).Subscribe(_ => row.SetValue(settings.GetSetting(type))));
    }
}
