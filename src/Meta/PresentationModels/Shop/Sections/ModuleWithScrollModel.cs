using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public interface IModuleWithScrollModel : IDisposable
{
    /// <summary>The paddings at both ends of the list. Fires each time that the list is built.</summary>
    IObservable<(int Left, int Right)> SizeObservable { get; }

    /// <summary>Fires with the position to which the view must scroll.</summary>
    IObservable<float> SetScrollObservable { get; }
    void SetRectSize(float dynamicRectSize);
    void NavigateThroughOffers(GridNavDirection dir);
    bool IsCanNavigate(GridNavDirection dir);
    void NavigateToFirstOffer();
    void SelectNextTab();
    void SelectPreviousTab();
    void SelectOnStart(string type);
    void SelectFirst();
    void SelectSectionOnClick(string section);
    void SetOfferNavigationState(bool isEnabled);
}

/// <summary>
/// A screen that is one long list of sections, with a tab for each. It selects the tab of the section that is scrolled
/// to, and moves the highlight through the elements. The deriving class fills the collections below anew on each value
/// of <see cref="UpdateObservable"/>.
/// </summary>
public abstract class ModuleWithScrollModel<T>(
    IMediator mediator,
    IReadOnlyStateContainer<Player> container,
    ScrollsConfig.ScrollModel configScrollModel
) : IModuleWithScrollModel
    where T : class, IHighlightablePresentationModel
{
    public const float SEPARATOR_SIZE = 64;
    public const int MAX_ELEMENTS_IN_COLUMN = 2;

    readonly ReactiveEvent<float> _onSetScroll = new();
    readonly ReactiveProperty<bool> _offerNavigationState = new(true);
    readonly ReactiveProperty<long> _update = new();
    string? _requestedSection;
    bool _hasReachedRequestedSection;

    public IObservable<(int Left, int Right)> SizeObservable => SizeUpdateSubject;
    public IObservable<float> SetScrollObservable => _onSetScroll;
    public string? CurrentTab { get; protected set; }

    protected IMediator Mediator => mediator;
    protected IReadOnlyStateContainer<Player> Container => container;
    protected ScrollsConfig.ScrollModel ConfigScrollModel => configScrollModel;
    protected IObservable<long> UpdateObservable => _update;
    protected IObservable<bool> OfferNavigationState => _offerNavigationState;
    protected ReactiveEvent<(int, int)> SizeUpdateSubject { get; } = new();
    protected ReactiveEvent<T> OnFocus { get; } = new();

    /// <summary>
    /// The grid in which keys and gamepads move the highlight. Each line of the grid is a column of the list.
    /// </summary>
    protected GridNavigator<T> GridNavigator { get; } =
        new(
            MAX_ELEMENTS_IN_COLUMN,
            enableUpDownJump: false,
            enableLeftRightJump: false,
            keepDirectionOnEmpty: true,
            rotateCounterClockwise: true,
            inverseLeftRight: true,
            enableNearestJump: false
        );

    protected Dictionary<string, TabElementControlModel> TabMap { get; } = [];
    protected Dictionary<string, int> FirstElementIndexMap { get; } = [];
    protected Dictionary<string, T> FirstElementMap { get; } = [];
    protected OrderedDictionary<string, IReadOnlyList<T>> ItemsBySections { get; } = [];
    protected OrderedDictionary<string, float> SizeMap { get; } = [];
    protected IReadOnlyList<string> ItemsBySectionsKeys => ItemsBySections.Keys;
    protected T? CurrentSelected { get; set; }
    protected T? BeforeFocusLostSelected { get; set; }
    protected float LeftPadding { get; set; }
    protected float RightPadding { get; set; }
    protected float RectSize { get; private set; }

    public void SetRectSize(float dynamicRectSize) => RectSize = dynamicRectSize;

    public abstract bool IsCanNavigate(GridNavDirection dir);

    public void NavigateThroughOffers(GridNavDirection dir)
    {
        if (CurrentSelected == null && BeforeFocusLostSelected is { } last && GridNavigator.Contain(last))
        {
            HighlightAndFocus(GridNavigator.MoveBy(last, dir), ignoreFromDirection: true);
            BeforeFocusLostSelected = null;
        }
        else if (CurrentSelected != null && GridNavigator.Contain(CurrentSelected))
            HighlightAndFocus(GridNavigator.MoveBy(CurrentSelected, dir), ignoreFromDirection: false);
        else
            GridNavigator.GetAllElements().FirstOrDefault()?.SetHighlighted(true);
    }

    public void NavigateToFirstOffer()
    {
        if (GridNavigator.GetAllElements().FirstOrDefault() is { } first)
            HighlightAndFocus(first, ignoreFromDirection: true);
    }

    public void SelectNextTab() => SelectSectionAt(GetCurrentSectionIndex() + 1);

    public void SelectPreviousTab() => SelectSectionAt(Math.Max(GetCurrentSectionIndex(), 0) - 1);

    public void SelectOnStart(string type) => SelectSectionOnClick(type);

    public void SelectFirst() => SelectSectionAt(0);

    public void SelectSectionOnClick(string section)
    {
        RequestSection(section);
        _onSetScroll.Raise(GetScrollPositionForTab(section, left: true));

        // The highlight moves too. Otherwise the confirm key would buy an element that is no longer visible.
        if (CurrentSelected != null && FirstElementMap.TryGetValue(section, out var first))
            first.SetHighlighted(true);
    }

    public void SetOfferNavigationState(bool isEnabled)
    {
        _offerNavigationState.Value = isEnabled;
        if (isEnabled && CurrentTab != null && FirstElementMap.TryGetValue(CurrentTab, out var first))
            HighlightAndFocus(first, ignoreFromDirection: true);
    }

    public virtual void Dispose()
    {
        _onSetScroll.Complete();
        SizeUpdateSubject.Complete();
        OnFocus.Complete();
        _update.Dispose();
    }

    protected abstract string? GetNextSection(T model);

    /// <summary>Builds the list anew, even if the value has not changed.</summary>
    protected void Update(long value = 0) => _update.SetAndTell(value);

    protected virtual void Clear()
    {
        SizeMap.Clear();
        TabMap.Clear();
        FirstElementMap.Clear();
        FirstElementIndexMap.Clear();
        ItemsBySections.Clear();
        GridNavigator.Clear();
        CurrentSelected = null;
    }

    protected int GetCurrentSectionIndex() => CurrentTab == null ? -1 : ItemsBySections.IndexOf(CurrentTab);

    protected void SelectTab(string section)
    {
        if (!TabMap.TryGetValue(section, out var tab))
            return;
        if (tab.State.Value != TabElementState.Active)
            tab.Select();
        CurrentTab = section;
    }

    protected void UpdateTabsByScrollPosition(float position)
    {
        if (!KeepsRequestedSection(position) && TryGetTabForScrollPosition(position) is { } section)
            SelectTab(section);
    }

    /// <summary>
    /// The padding at one end of the list. It is larger next to a narrow section, so that this can be scrolled to the
    /// centre of the view.
    /// </summary>
    protected float GetPadding(string? section, float defaultValue) =>
        section != null && SizeMap.TryGetValue(section, out var size) && size < RectSize / 2
            ? RectSize / 2 - size
            : defaultValue;

    /// <summary>The scroll position at which a section begins, or ends if <paramref name="left"/> is false.</summary>
    protected float GetScrollPositionForTab(string tab, bool left)
    {
        var position = 0f;
        for (var i = 0; i < SizeMap.Count; i++)
        {
            if (SizeMap.GetAt(i).Key == tab)
                return left ? position : position + LengthWithGapAfter(i);
            position += LengthWithGaps(i);
        }
        return position;
    }

    /// <summary>The section in the centre of the view.</summary>
    string? TryGetTabForScrollPosition(float position)
    {
        var center = position - LeftPadding + RectSize / 2;
        var end = 0f;
        for (var i = 0; i < SizeMap.Count; i++)
        {
            end += LengthWithGaps(i);
            if (center <= end)
                return SizeMap.GetAt(i).Key;
        }
        return null;
    }

    float LengthWithGapAfter(int index) =>
        SizeMap.GetAt(index).Value + (index < SizeMap.Count - 1 ? ConfigScrollModel.Space + SEPARATOR_SIZE / 2 : 0);

    float LengthWithGaps(int index) => LengthWithGapAfter(index) + (index > 0 ? ConfigScrollModel.Space : 0);

    void SelectSectionAt(int index)
    {
        var count = ItemsBySections.Count;
        if (count > 0)
            SelectSectionOnClick(ItemsBySectionsKeys[(index + count) % count]);
    }

    void RequestSection(string section)
    {
        _requestedSection = SizeMap.ContainsKey(section) ? section : null;
        _hasReachedRequestedSection = false;
        SelectTab(section);
    }

    // Whether the tab of the requested section must stay selected. A narrow section may not reach the centre of the
    // view, so its tab stays while the list scrolls to it, and until it is scrolled out of view.
    bool KeepsRequestedSection(float position)
    {
        if (_requestedSection == null || !SizeMap.TryGetValue(_requestedSection, out var size))
            return false;
        var start = LeftPadding + GetScrollPositionForTab(_requestedSection, left: true) - position;
        var visibleLength = Math.Min(start + size, RectSize) - Math.Max(start, 0);
        var isVisible = visibleLength >= Math.Min(size, RectSize) / 2;
        if (_hasReachedRequestedSection && !isVisible)
            _requestedSection = null;
        _hasReachedRequestedSection |= isVisible;
        return _requestedSection != null;
    }

    void HighlightAndFocus(T model, bool ignoreFromDirection)
    {
        if (!_offerNavigationState.Value)
            return;
        model.SetHighlighted(true);
        if (GetNextSection(model) is { } section && section != CurrentTab)
        {
            var isForwards = ignoreFromDirection || ItemsBySections.IndexOf(section) >= GetCurrentSectionIndex();
            RequestSection(section);
            _onSetScroll.Raise(GetScrollPositionForTab(section, left: isForwards));
        }
        OnFocus.Raise(model);
    }
}
