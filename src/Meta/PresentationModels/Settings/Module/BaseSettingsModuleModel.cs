using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public interface ISettingsModuleModel : IBaseFullscreenModuleModel
{
    float BackgroundAlpha { get; }

    /// <summary>The rows of the shown section: at once, and whenever they are others.</summary>
    IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> SectionModel { get; }

    /// <summary>At once, and whenever a device comes or goes. The shown section stays if it is still offered.</summary>
    IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel { get; }

    IReadOnlyReactiveProperty<SettingSection> CurrentSection { get; }

    /// <summary>Of the selected row, or else of the section.</summary>
    IReadOnlyReactiveProperty<IDescriptionLabelModel?> SettingsDescriptionLabel { get; }

    IUserInfoPresentationModel UserInfo { get; }

    /// <summary>The name of the picture that stands beside a section.</summary>
    string GetPreviewState(SettingSection section);

    void Save();
    void ToNextSection();
    void ToPreviousSection();
    void SelectFirstSetting();
    void SelectNextSetting();
    void SelectPrevSetting();
    void ResetCurrentSectionSettings();
}

/// <summary>A store that holds changes back until the settings close.</summary>
public interface ISavedSettings
{
    void Save();
}

/// <summary>What the settings need in the menus and over a match alike.</summary>
public sealed record SettingsModuleServices(
    IBackNavigator Navigator,
    TabConfig Tabs,
    IItemSizeProvider ItemSizes,
    SettingsSectionsAggregator Sections,
    IInputDeviceDetector Devices,
    IUserInfoPresentationModelFactory UserInfo,
    ISavedSettings[] Stores,
    IKeyRoutingVariableStorage Storage
);

public abstract class BaseSettingsModuleModel(SettingsModuleServices services)
    : BaseFullscreenModuleModel<IBackNavigator>(services.Navigator),
        ISettingsModuleModel,
        IDisposable
{
    readonly ReactiveProperty<SettingSection> _section = new();
    readonly ReactiveProperty<IDescriptionLabelModel?> _description = new();
    readonly OrderedDictionary<SettingSection, TabElementControlModel> _tabs = [];
    RecycleCollectionPresentationModel? _rows;

    public virtual float BackgroundAlpha => 1;
    public IReadOnlyReactiveProperty<SettingSection> CurrentSection => _section;
    public IReadOnlyReactiveProperty<IDescriptionLabelModel?> SettingsDescriptionLabel => _description;

    public IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel =>
        CollectionObservableHelper.CreateCollectionObservable<
            ICommonCollectionControlModel<IPoolablePresentationModel>,
            int
        >(
            (build, observer, _) => observer.OnNext(BuildTabs(build)),
            Connected.Counts.Prepend(Connected.Count).DistinctUntilChanged()
        );

    public IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> SectionModel =>
        CollectionObservableHelper.CreateCollectionObservable<
            IRecycleCollectionPresentationModel<IPoolablePresentationModel>,
            bool
        >(
            (build, observer, isRebuild) => observer.OnNext(BuildRows(build, isRebuild)),
            _section
                .Select(_ => (Shown?.OnRebuild ?? Observable.Never<Unit>()).Select(_ => true).Prepend(false))
                .Switch()
        );

    public IUserInfoPresentationModel UserInfo
    {
        get
        {
            var info = services.UserInfo.Create();
            info.SetVisibility(true);
            return info;
        }
    }

    /// <summary>The one that is open at first; otherwise that of the first tab.</summary>
    protected virtual SettingSection? FirstSection => null;

    IReadOnlyReactiveCollection<InputDeviceType> Connected => services.Devices.ConnectedDevices;
    ISettingSectionPresentationModel? Shown => services.Sections.GetSettingPresentationModel(_section.Value);

    public string GetPreviewState(SettingSection section) =>
        section switch
        {
            SettingSection.MobileControls => "mobile",
            SettingSection.Gamepad => Connected.Contains(InputDeviceType.Xbox) ? "gamepad_x" : "gamepad_ps",
            SettingSection.Keyboard => "keyboard",
            SettingSection.Game => "game",
            SettingSection.Audio => "audio",
            SettingSection.Video => "video",
            _ => throw new ArgumentOutOfRangeException(nameof(section), $"Cant find state for section {section}"),
        };

    public void Save()
    {
        foreach (var store in services.Stores)
            store.Save();
        services.Storage.Save();
    }

    public void ToNextSection() => StepSection(1);

    public void ToPreviousSection() => StepSection(-1);

    public void SelectFirstSetting() => MoveSelection(section => section.SelectFirst());

    public void SelectNextSetting() => MoveSelection(section => section.SelectNext());

    public void SelectPrevSetting() => MoveSelection(section => section.SelectPrev());

    public void ResetCurrentSectionSettings() => Shown?.ResetSettings();

    public virtual void Dispose()
    {
        _section.Dispose();
        _description.Dispose();
    }

    /// <summary>In the order of their tabs. A pad takes the place of the touch controls.</summary>
    protected virtual IEnumerable<SettingSection> GetSections(bool keyboard, bool touch, bool anyGamepad)
    {
        if (touch && !anyGamepad)
            yield return SettingSection.MobileControls;
        if (keyboard && !(touch && anyGamepad))
            yield return SettingSection.Keyboard;
        if (anyGamepad)
            yield return SettingSection.Gamepad;
    }

    SelectableCollectionModel BuildTabs(CompositeDisposable build)
    {
        var kept = _tabs.Count > 0 ? _section.Value : (SettingSection?)null;
        var sections = GetSections(
            Connected.Contains(InputDeviceType.KeyboardMouse),
            Connected.Contains(InputDeviceType.Touch),
            Connected.IsAnyGamepad()
        );
        _tabs.Clear();
        foreach (
            var section in sections.Where(section => services.Sections.GetSettingPresentationModel(section) != null)
        )
        {
            var tab = new TabElementControlModel(services.Tabs.GetSettingsAlias(section));
            build.Add(tab);
            build.Add(tab.OnClickSelect.Subscribe(_ => _section.Value = section));
            _tabs.Add(section, tab);
        }

        var bar = new SelectableCollectionModel(_tabs.Values);
        build.Add(bar);
        var chosen = kept is { } shown ? _tabs.GetValueOrDefault(shown) : null;
        var first = FirstSection is { } wanted ? _tabs.GetValueOrDefault(wanted) : null;
        (chosen ?? first ?? _tabs.Values.FirstOrDefault())?.SetSelected();
        return bar;
    }

    RecycleCollectionPresentationModel BuildRows(CompositeDisposable build, bool keepPosition)
    {
        _rows = new RecycleCollectionPresentationModel(
            Shown?.GetElements(build) ?? [],
            keepPosition,
            services.ItemSizes
        );
        if (Shown is not { } section)
            return _rows;

        var alias = services.Tabs.GetSettingsAlias(section.Type);
        var ofSection = new DescriptionLabelModel(LabelModel.Alias(alias), LabelModel.Alias($"{alias}_desc"));
        build.Add(section.SettingsDescriptionLabel.Subscribe(ofRow => _description.Value = ofRow ?? ofSection));
        return _rows;
    }

    void StepSection(int step)
    {
        if (_tabs.Count == 0)
            return;
        var index = (_tabs.IndexOf(_section.Value) + step + _tabs.Count) % _tabs.Count;
        _tabs.GetAt(index).Value.SetSelected();
    }

    /// <summary>Only keys scroll the list: it would run away under a pointer that selects.</summary>
    void MoveSelection(Action<ISettingSectionPresentationModel> move)
    {
        if (Shown is not { } section)
            return;
        move(section);
        _rows?.FocusItem(section.SelectedElementIndex.Value);
    }
}

public sealed class MetaSettingsModuleModel(SettingsModuleServices services) : BaseSettingsModuleModel(services)
{
    protected override IEnumerable<SettingSection> GetSections(bool keyboard, bool touch, bool anyGamepad) =>
        [
            SettingSection.Game,
            SettingSection.Video,
            SettingSection.Audio,
            .. base.GetSections(keyboard, touch, anyGamepad),
        ];
}
