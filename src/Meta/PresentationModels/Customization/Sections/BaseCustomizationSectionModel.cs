using Engine.Scenes;
using Pexa.Platform;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

/// <summary>A tab of the locker. A stream that emits null hides its widget. Subscribe to <see cref="CollectionModel"/>
/// first: building the list selects an item, which the other streams describe.</summary>
public interface ICustomizationSectionModel
{
    IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>> CollectionModel { get; }
    IObservable<IButtonModel?> CustomizeButton { get; }
    IObservable<string> SelectedItemNameAlias { get; }
    IObservable<int> SelectedElementRarity { get; }
    IObservable<string?> SelectedElementLevel { get; }
    IObservable<ICustomizationCardsProgressPresentationModel?> ProgressPresentationModel { get; }
    IObservable<ICustomizationUpgradeModel?> UpgradeModel { get; }
    IObservable<IButtonModel?> BottomButtonModel { get; }
    IObservable<IButtonModel?> MiddleButtonModel { get; }
    IObservable<IToggleButtonModel?> WinPoseToggle { get; }
    IObservable<IToggleButtonModel?> DefeatPoseToggle { get; }
    IObservable<IEmojiPlayModel?> EmojiPlayModel { get; }

    /// <summary>How to get the selected item, while the player lacks it.</summary>
    IObservable<ILabelModel?> UnlockHint { get; }

    int GetItemsOnOneLine();
    void Navigate(GridNavDirection direction);
    bool IsNextCardNavigationAvailable(GridNavDirection direction);
    void OnSelectSection();
    void OnDeselectSection();
}

/// <summary>A section that adds keys of its own to the locker.</summary>
public interface ICustomizationPromptButtons
{
    /// <summary>Emits nothing. The keys work while the subscription lasts.</summary>
    IObservable<Unit> CreateSectionPromptButtons(SceneObject holder);
}

/// <summary>Base of the sections. It leaves out the widgets that only some sections need.</summary>
public abstract class BaseCustomizationSectionModel(IScreenUtils screenUtils) : ICustomizationSectionModel
{
    const string SELECT_BUTTON_ALIAS = "select";
    const string SELECTED_BUTTON_ALIAS = "selected";
    const string LOCKED_BUTTON = "locked_button";
    const string SEPARATOR_LABEL = "customization_scroller_separator_header";
    const int HeroesInOneLine = 3;
    const int HeroesInOneLineWide = 4;
    const float WideScreenAspect = 2.06f;

    public abstract IObservable<
        IRecycleCollectionPresentationModel<IPoolablePresentationModel>
    > CollectionModel { get; }
    public abstract IObservable<string> SelectedItemNameAlias { get; }
    public abstract IObservable<int> SelectedElementRarity { get; }
    public abstract IObservable<IButtonModel?> BottomButtonModel { get; }
    public virtual IObservable<IButtonModel?> MiddleButtonModel => Absent<IButtonModel>();
    public virtual IObservable<IButtonModel?> CustomizeButton => Absent<IButtonModel>();
    public virtual IObservable<string?> SelectedElementLevel => Absent<string>();
    public virtual IObservable<ICustomizationCardsProgressPresentationModel?> ProgressPresentationModel =>
        Absent<ICustomizationCardsProgressPresentationModel>();
    public virtual IObservable<ICustomizationUpgradeModel?> UpgradeModel => Absent<ICustomizationUpgradeModel>();
    public virtual IObservable<IToggleButtonModel?> WinPoseToggle => Absent<IToggleButtonModel>();
    public virtual IObservable<IToggleButtonModel?> DefeatPoseToggle => Absent<IToggleButtonModel>();
    public virtual IObservable<IEmojiPlayModel?> EmojiPlayModel => Absent<IEmojiPlayModel>();
    public abstract IObservable<ILabelModel?> UnlockHint { get; }

    protected static LabelModel ItemUnlockHint => LabelModel.Alias("customization_unlock_item");
    protected virtual IObservable<bool> OnUpdateAspect => screenUtils.IsWideAspectObservable(WideScreenAspect);

    protected IButtonModel SelectButton { get; } =
        new ButtonModel(LabelModel.Alias(SELECT_BUTTON_ALIAS), UiKeyCommand.Continue, ButtonState.Yellow);
    protected IButtonModel LockedButton { get; } =
        new ButtonModel(LabelModel.Alias(LOCKED_BUTTON), UiKeyCommand.Continue, ButtonState.Inactive);
    protected IButtonModel SelectedButton { get; } =
        new ButtonModel(LabelModel.Alias(SELECTED_BUTTON_ALIAS), UiKeyCommand.Empty, ButtonState.GreenFramed);

    public abstract void Navigate(GridNavDirection direction);

    public abstract bool IsNextCardNavigationAvailable(GridNavDirection direction);

    public virtual int GetItemsOnOneLine() => IsWideAspect() ? HeroesInOneLineWide : HeroesInOneLine;

    public bool IsWideAspect() => screenUtils.AspectRatio.Value >= WideScreenAspect;

    public virtual void OnSelectSection() { }

    public virtual void OnDeselectSection() { }

    protected static GridNavigator<T> NewGrid<T>(bool nearestJump) =>
        new(
            1,
            enableUpDownJump: false,
            enableLeftRightJump: true,
            keepDirectionOnEmpty: true,
            rotateCounterClockwise: false,
            inverseLeftRight: false,
            enableNearestJump: nearestJump
        );

    /// <summary>Returns the stream of buttons. While it is subscribed, a click on
    /// <paramref name="button"/> calls <paramref name="onClick"/>.</summary>
    protected static IObservable<IButtonModel?> WithClicks(
        IObservable<IButtonModel?> buttons,
        IButtonModel button,
        Action onClick
    ) => Observable.Using(() => button.OnClick.Subscribe(_ => onClick()), _ => buttons);

    /// <summary>Builds the list: rows of the owned cards, then a separator and rows of the locked ones.
    /// Fills the grid with these rows, too.</summary>
    protected List<IPoolablePresentationModel> LayOut<TCard>(
        IReadOnlyList<TCard> owned,
        IReadOnlyList<TCard> locked,
        GridNavigator<TCard> grid,
        IItemSizeProvider sizes
    )
        where TCard : class, IPoolablePresentationModel
    {
        grid.SetElementsOnLineAndClear(GetItemsOnOneLine());
        List<IPoolablePresentationModel> list = [];
        AddRows(owned);
        if (locked.Count > 0)
            list.Add(new ScrollSeparatorPresentationModel(LabelModel.Alias(SEPARATOR_LABEL)));
        AddRows(locked);
        return list;

        void AddRows(IEnumerable<TCard> cards)
        {
            foreach (var row in cards.Chunk(GetItemsOnOneLine()))
            {
                grid.AddElementsOccupyWholeRows(row, fillEmptyElements: true);
                list.Add(new PoolableScrollContainerModel(row, sizes));
            }
        }
    }

    /// <summary>Scrolls the list to an element, or to the row that contains it.</summary>
    protected static void Focus(RecycleCollectionPresentationModel list, object element)
    {
        if (list.Items.FirstOrDefault(Holds) is { } row)
            list.FocusItem(row);

        bool Holds(IPoolablePresentationModel row) =>
            row == element || (row is PoolableScrollContainerModel cards && cards.Items.Contains(element));
    }

    static IObservable<T?> Absent<T>()
        where T : class => Observable.Return<T?>(null);
}
