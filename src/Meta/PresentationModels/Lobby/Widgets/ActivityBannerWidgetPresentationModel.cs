/*
 * Presents one item of a fixed list at a time. The position object is shared with models built
 * later, so a rebuilt banner reopens at the same index if the new list still reaches that far. A
 * swipe raises one event, moves the index, then raises the other, and the texts and pictures are
 * read from the current item on each access. Reading them needs a list that isn't empty.
 */
using Pexa.Meta.Models.Lobby;
using Pexa.Meta.State.Helpers;
using Gradient = Pexa.Meta.Models.Profile.Gradient;

namespace Pexa.Meta.PresentationModels;

/// <summary>The lobby's banner, whose pages form a ring. Its texts, pictures and colours
/// are those of the page that is shown.</summary>
public interface IActivityBannerWidgetPresentationModel
{
    /// <summary>Null for an activity that never ends.</summary>
    ITimerLabelModel? TimerLabelModel { get; }
    ILabelModel Name { get; }
    string? BackgroundImagePath { get; }
    string? TransparentImagePath { get; }
    Gradient? BackgroundGradient { get; }
    string? ImagePath { get; }
    int ItemsCount { get; }
    int ItemIndex { get; }

    /// <summary>Emits true after turning to the next page, and false after turning to the previous page.</summary>
    IObservable<bool> OnSwipe { get; }
    /// <summary>
    /// Raised while ItemIndex still names the old page, so a listener can read both the current
    /// look and the neighbour's.
    /// </summary>
    IObservable<Unit> BeforeSwipe { get; }

    string? GetBackgroundPath(bool next);
    Gradient? GetGradient(bool next);
    void SwipeNext();
    void SwipePrevious();
    void Click();
}

/// <summary>Remembers the banner's page until the program ends.</summary>
public sealed class ActivityBannerPosition
{
    public int Index { get; set; }
}

public sealed class ActivityBannerWidgetPresentationModel(
    IReadOnlyList<ActivityBannerItemModel> items,
    ActivityBannerPosition position,
    IMetaNavigator navigator,
    IReadOnlyStateContainer<Player> state
) : IActivityBannerWidgetPresentationModel
{
    readonly ReactiveEvent<bool> _onSwipe = new();
    readonly ReactiveEvent<Unit> _beforeSwipe = new();

    /// <summary>
    /// A remembered index of 4 with only 3 items gives page 0. The shared position keeps its 4
    /// until SetIndex runs.
    /// </summary>
    public int ItemIndex { get; private set; } = position.Index < items.Count ? position.Index : 0;
    public int ItemsCount => items.Count;
    public ITimerLabelModel? TimerLabelModel => EndOf(Item, state.State) is { } end ? new TimerLabelModel(end) : null;
    public ILabelModel Name => LabelModel.Alias(Item.Name);
    public string? BackgroundImagePath => Item.BgImage;
    public string? TransparentImagePath => Item.TransparentImage;
    public Gradient? BackgroundGradient => Item.BgGradient;
    public string? ImagePath => Item.FrontImage;
    public IObservable<bool> OnSwipe => _onSwipe;
    public IObservable<Unit> BeforeSwipe => _beforeSwipe;

    ActivityBannerItemModel Item => items[ItemIndex];

    /// <summary>
    /// ExpireTime counts milliseconds from the Unix epoch, so 1000 means one second after it. A
    /// missing gacha, or a time of 0 or less, gives null.
    /// </summary>
    public static DateTime? EndOf(ActivityBannerItemModel item, Player player) =>
        player.GachaData.GetGachaById(GachaOf(item))?.ExpireTime.Value is > 0 and var end
            ? DateTime.UnixEpoch.AddMilliseconds(end)
            : null;

    public string? GetBackgroundPath(bool next) => items[Neighbour(next)].BgImage;

    public Gradient? GetGradient(bool next) => items[Neighbour(next)].BgGradient;

    public void SwipeNext() => Swipe(next: true);

    public void SwipePrevious() => Swipe(next: false);

    public void Click() => navigator.OpenGacha(GachaOf(Item));

    /// <summary>Changes the page without notifying anybody.</summary>
    public void SetIndex(int index)
    {
        // Both copies must change together, or a rebuilt banner would open at another page. The
        // index isn't checked here, so it must lie between 0 and ItemsCount - 1.
        ItemIndex = index;
        position.Index = index;
    }

    public int GetNextIndex() => (ItemIndex + 1) % items.Count;

    /// <summary>
    /// Adding the count first keeps the remainder from being negative: on page 0 of 3, (0 + 3 - 1)
    /// % 3 = 2.
    /// </summary>
    public int GetPreviousIndex() => (ItemIndex + items.Count - 1) % items.Count;

    int Neighbour(bool next) => next ? GetNextIndex() : GetPreviousIndex();

    void Swipe(bool next)
    {
        // A single page is its own neighbour, and with no pages the remainder would divide by
        // zero.
        if (items.Count < 2)
            return;
        _beforeSwipe.Raise();
        SetIndex(Neighbour(next));
        _onSwipe.Raise(next);
    }

    static int GachaOf(ActivityBannerItemModel item) =>
        item.ActivityType == ActivityBannerType.Gacha
            ? item.Id
            : throw new ArgumentOutOfRangeException(nameof(item), item.ActivityType, "Unknown kind of activity.");
}
