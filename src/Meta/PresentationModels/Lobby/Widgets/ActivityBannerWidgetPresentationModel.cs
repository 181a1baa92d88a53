using Pexa.Meta.Models.Lobby;
using Pexa.Meta.State.Helpers;
using Gradient = Pexa.Meta.Models.Profile.Gradient;

namespace Pexa.Meta.PresentationModels;

/// <summary>The pages of the lobby's banner, in a ring. All but the counts and streams describe the page that is
/// shown.</summary>
public interface IActivityBannerWidgetPresentationModel
{
    /// <summary>None for an activity without an end.</summary>
    ITimerLabelModel? TimerLabelModel { get; }
    ILabelModel Name { get; }
    string? BackgroundImagePath { get; }
    string? TransparentImagePath { get; }
    Gradient? BackgroundGradient { get; }
    string? ImagePath { get; }
    int ItemsCount { get; }
    int ItemIndex { get; }

    /// <summary>True after a turn to the next page, false after one to the previous.</summary>
    IObservable<bool> OnSwipe { get; }
    IObservable<Unit> BeforeSwipe { get; }

    string? GetBackgroundPath(bool next);
    Gradient? GetGradient(bool next);
    void SwipeNext();
    void SwipePrevious();
    void Click();
}

/// <summary>The page at which the next lobby opens its banner.</summary>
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

    public static DateTime? EndOf(ActivityBannerItemModel item, Player player) =>
        player.GachaData.GetGachaById(GachaOf(item))?.ExpireTime.Value is > 0 and var end
            ? DateTime.UnixEpoch.AddMilliseconds(end)
            : null;

    public string? GetBackgroundPath(bool next) => items[Neighbour(next)].BgImage;

    public Gradient? GetGradient(bool next) => items[Neighbour(next)].BgGradient;

    public void SwipeNext() => Swipe(next: true);

    public void SwipePrevious() => Swipe(next: false);

    public void Click() => navigator.OpenGacha(GachaOf(Item));

    /// <summary>Tells nobody.</summary>
    public void SetIndex(int index) => ItemIndex = position.Index = index;

    public int GetNextIndex() => (ItemIndex + 1) % items.Count;

    public int GetPreviousIndex() => (ItemIndex + items.Count - 1) % items.Count;

    int Neighbour(bool next) => next ? GetNextIndex() : GetPreviousIndex();

    void Swipe(bool next)
    {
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
