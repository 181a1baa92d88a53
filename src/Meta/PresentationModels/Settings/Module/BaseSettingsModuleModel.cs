using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public interface ISettingsModuleModel : IBaseFullscreenModuleModel
{
    float BackgroundAlpha { get; }

    /// <summary>The rows of the current section: now, and whenever they change.</summary>
    IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> SectionModel { get; }

    /// <summary>
    /// The tabs: now, and whenever an input device is connected or removed. Each time, the first one is open.
    /// </summary>
    IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel { get; }

    IReadOnlyReactiveProperty<SettingSection> CurrentSection { get; }

    /// <summary>The description of the selected row; null until one is selected.</summary>
    IReadOnlyReactiveProperty<IDescriptionLabelModel?> SettingsDescriptionLabel { get; }

    IUserInfoPresentationModel UserInfo { get; }

    /// <summary>The name of the picture that is shown next to a section.</summary>
    string GetPreviewState(SettingSection section);

    void Save();
    void ToNextSection();
    void ToPreviousSection();
    void SelectFirstSetting();
    void SelectNextSetting();
    void SelectPrevSetting();
    void ResetCurrentSectionSettings();
}

/// <summary>Settings that are written only when the settings screen closes. They are read when the session starts, and
/// again with each scene.</summary>
public interface ISavedSettings : IInitializable
{
    void Save();
}

/// <summary>The services that the settings screen needs, both in the menus and during a match.</summary>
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
    /// <summary>The picture next to the sections that have none of their own.</summary>
    protected const string EMPTY_STATE = "empty";

    readonly ReactiveProperty<SettingSection> _section = new();
    readonly ReactiveProperty<IDescriptionLabelModel?> _description = new();
    readonly OrderedDictionary<SettingSection, TabElementControlModel> _tabs = [];
    RecycleCollectionPresentationModel? _rows;

    /// <summary>The section that the next and the previous one are counted from. A click on a tab leaves it as it
    /// is.</summary>
    SettingSection _currentSection;

    public virtual float BackgroundAlpha => 1;
    public IReadOnlyReactiveProperty<SettingSection> CurrentSection => _section;
    public IReadOnlyReactiveProperty<IDescriptionLabelModel?> SettingsDescriptionLabel => _description;

    public IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>> TabModel =>
        CollectionObservableHelper.CreateCollectionObservable<
            ICommonCollectionControlModel<IPoolablePresentationModel>,
            int
        >(
            (disposables, observer, _) => observer.OnNext(BuildTabs(disposables)),
            Connected.Counts.Prepend(Connected.Count).DistinctUntilChanged()
        );

    public IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> SectionModel =>
        CollectionObservableHelper.CreateCollectionObservable<
            IRecycleCollectionPresentationModel<IPoolablePresentationModel>,
            bool
        >(
            (disposables, observer, isRebuild) => observer.OnNext(BuildRows(disposables, isRebuild)),
            _section
                .Select(_ =>
                    (CurrentSectionModel?.OnRebuild ?? Observable.Never<Unit>()).Select(_ => true).Prepend(false)
                )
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

    IReadOnlyReactiveCollection<InputDeviceType> Connected => services.Devices.ConnectedDevices;
    ISettingSectionPresentationModel? CurrentSectionModel =>
        services.Sections.GetSettingPresentationModel(_section.Value);

    public virtual string GetPreviewState(SettingSection section) =>
        section switch
        {
            SettingSection.MobileControls => "mobile",
            SettingSection.Gamepad => Connected.Contains(InputDeviceType.Xbox) ? "gamepad_x" : "gamepad_ps",
            SettingSection.Keyboard => "keyboard",
            SettingSection.Game or SettingSection.Audio or SettingSection.Video => EMPTY_STATE,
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

    public void SelectFirstSetting() => SelectByKey(section => section.SelectFirst());

    public void SelectNextSetting() => SelectByKey(section => section.SelectNext());

    public void SelectPrevSetting() => SelectByKey(section => section.SelectPrev());

    public void ResetCurrentSectionSettings() => CurrentSectionModel?.ResetSettings();

    public virtual void Dispose()
    {
        _section.Dispose();
        _description.Dispose();
    }

    /// <summary>
    /// The sections for the connected input devices, in the order of their tabs. On a touch device, a connected gamepad
    /// replaces the other controls.
    /// </summary>
    protected virtual IEnumerable<SettingSection> GetSections(bool keyboard, bool touch, bool anyGamepad)
    {
        if (touch && !anyGamepad)
            yield return SettingSection.MobileControls;
        if (keyboard && !(touch && anyGamepad))
            yield return SettingSection.Keyboard;
        if (anyGamepad)
            yield return SettingSection.Gamepad;
    }

    SelectableCollectionModel BuildTabs(CompositeDisposable disposables)
    {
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
            disposables.Add(tab);
            disposables.Add(tab.OnClickSelect.Subscribe(_ => _section.Value = section));
            _tabs.Add(section, tab);
        }

        var bar = new SelectableCollectionModel(_tabs.Values);
        disposables.Add(bar);
        if (_tabs.Count > 0)
            Select(_tabs.GetAt(0).Key);
        return bar;
    }

    RecycleCollectionPresentationModel BuildRows(CompositeDisposable disposables, bool keepPosition)
    {
        _rows = new RecycleCollectionPresentationModel(
            CurrentSectionModel?.GetElements(disposables) ?? [],
            keepPosition,
            services.ItemSizes
        );
        if (CurrentSectionModel is not { } section)
            return _rows;

        disposables.Add(section.SettingsDescriptionLabel.Subscribe(description => _description.Value = description));
        return _rows;
    }

    void StepSection(int step)
    {
        if (_tabs.Count == 0)
            return;
        var current = _tabs.ContainsKey(_currentSection) ? _tabs.IndexOf(_currentSection) : _tabs.Count - 1;
        Select(_tabs.GetAt((current + step + _tabs.Count) % _tabs.Count).Key);
    }

    void Select(SettingSection section)
    {
        _tabs[section].SetSelected();
        _currentSection = section;
    }

    /// <summary>
    /// Moves the selection with keys, and scrolls to the selected row. Selecting with the pointer does not scroll,
    /// since the list would move away under it.
    /// </summary>
    void SelectByKey(Action<ISettingSectionPresentationModel> move)
    {
        if (CurrentSectionModel is not { } section)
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
