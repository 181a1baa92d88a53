/*
 * Turns one player's profile data into the values that a card view binds: statistic rows, name,
 * rank, background, frame, avatar and toy. The setters store preview ids in reactive properties,
 * and the observables built on them look up either the preview or the profile's own item. The toy
 * comes from a carousel that starts when a view subscribes to Pickup. ScrollPickups only raises an
 * event; a running carousel answers it by publishing the outgoing toy for the animation and then
 * the next one.
 */
using Kestro.Utils;
using Pexa.Meta.Models.Customization;
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.PresentationModels;

public class HeroStatisticCardModel(
    IProfileDataProvider profile,
    ISocialProfileDataProvider items,
    IRewardPickupCardFactory pickupCards,
    IMediator mediator
) : IModifiedHeroStatisticCard
{
    public const string TOTAL_GAMES_PLAYED = "total_games_played";
    public const string KNOCKOUTS_COUNT = "knockouts_count";
    public const string WINS_COUNT = "wins_count";
    /// <summary>
    /// Marks a slot without a preview. Passing it to a setter returns the card to the player's own
    /// item, while 0 counts as a real item id.
    /// </summary>
    const int NoOverride = -1;

    /// <summary>
    /// Rows by alias. Reading a statistic again refreshes the number in the same row model, so a
    /// view that is bound to the row keeps it.
    /// </summary>
    readonly Dictionary<string, NamedValuePresentationModel> _cachedNamedValues = [];
    readonly ReactiveEvent<Unit> _onScrollPickups = new();
    readonly ReactiveEvent<IPickupCardPresentationModel?> _onDisplayPickupAnimation = new();
    readonly ReactiveProperty<int> _overrideAvatar = new(NoOverride);
    readonly ReactiveProperty<int> _overrideFrame = new(NoOverride);
    readonly ReactiveProperty<int> _overrideBackground = new(NoOverride);

    public NamedValuePresentationModel TopValue => GetNamedValue(TOTAL_GAMES_PLAYED, profile.TotalGamesPlayed);
    public NamedValuePresentationModel MidValue => GetNamedValue(KNOCKOUTS_COUNT, profile.KnockoutsCount);
    public NamedValuePresentationModel BotValue => GetNamedValue(WINS_COUNT, profile.WinsCount);
    public IObservable<LabelModel> PlayerDisplayName =>
        profile.PlayerDisplayNameObservable.Select(name => LabelModel.Literal(name.Text));
    public IObservable<LabelModel> RoadmapLevel =>
        profile.OrtellPathLevelObservable.Select(level => new LabelModel(level));
    public LabelModel PlayerRank => LabelModel.Literal(profile.Rank.Text);

    public RoadmapRankLabelPresentationModel RoadmapRank
    {
        get
        {
            var rank = mediator.Dispatch(new RoadmapQuery.GetRoadmapRankInfo(profile.StylePoints));
            return new(rank.Icon, null, rank.Alias);
        }
    }

    public IObservable<ProfileCustomization> BackgroundPath =>
        _overrideBackground.Select(id => items.GetBackgroundPath(Shown(id, profile.BackgroundPath)));
    public IObservable<ProfileCustomization> FramePath => _overrideFrame.Select(_ => Frame);
    /// <summary>
    /// The emitted id is ignored and both parts are read afresh, so previews combine: after
    /// SetAvatar(5) and SetFrame(7) the model has face 5 in frame 7.
    /// </summary>
    public IObservable<IAvatarPresentationModel> Avatar =>
        _overrideAvatar.Merge(_overrideFrame).Select(_ => new AvatarPresentationModel(Face, Frame));
    public IObservable<IPickupCardPresentationModel?> SecondaryPickup => _onDisplayPickupAnimation.StartWith([null]);
    public IObservable<Unit> OnAnimatePickup => _onDisplayPickupAnimation.AsSignal();
    /// <summary>
    /// RunCarousel runs once per subscription, so two views of one card have separate orders and
    /// positions.
    /// </summary>
    public virtual IObservable<IPickupCardPresentationModel?> Pickup =>
        Observable.Create<IPickupCardPresentationModel?>(RunCarousel);

    protected IProfileDataProvider ProfileDataProvider => profile;
    ProfileCustomization Face => items.GetAvatarPath(Shown(_overrideAvatar.Value, profile.AvatarPath));
    ProfileCustomization Frame => items.GetFrameColor(Shown(_overrideFrame.Value, profile.FramePath));

    public void SetAvatar(int id) => _overrideAvatar.Value = id;

    public void SetBackground(int id) => _overrideBackground.Value = id;

    public void SetFrame(int id) => _overrideFrame.Value = id;

    public void ScrollPickups() => _onScrollPickups.Raise();

    protected IPickupCardPresentationModel CardOf(PickupModel pickup) =>
        pickupCards.Create(pickup, CardSizeType.Customization);

    /// <summary>
    /// With an own id of 12, an override of -1 gives 12 and an override of 0 gives 0.
    /// </summary>
    static int Shown(int overrideId, int ownId) => overrideId == NoOverride ? ownId : overrideId;

    NamedValuePresentationModel GetNamedValue(string alias, int value)
    {
        if (!_cachedNamedValues.TryGetValue(alias, out var row))
            _cachedNamedValues[alias] = row = new(LabelModel.Alias(alias));
        row.UpdateValueModel(new LabelModel(value));
        return row;
    }

    /// <summary>
    /// Shows the player's toys one after the other. The order is random, and changes only when the number of toys does.
    /// </summary>
    IDisposable RunCarousel(IObserver<IPickupCardPresentationModel?> observer)
    {
        IReadOnlyList<PickupModel> pickups = [];
        List<int> order = [];
        var orderIndex = 0;
        IPickupCardPresentationModel? shown = null;
        return new CompositeDisposable(profile.Pickups.Subscribe(Restart), _onScrollPickups.Subscribe(_ => ShowNext()));

        void Restart(IReadOnlyList<PickupModel> list)
        {
            pickups = list;
            orderIndex = 0;
            // An order of the same length still fits the new list: with [2, 0, 1], any list of
            // three starts at its third toy. A different length needs a new order, or an index
            // could miss toys or fall outside the list.
            if (order.Count != list.Count)
                order = Enumerable.Range(0, list.Count).ToList().Shuffle();
            Show();
        }

        void ShowNext()
        {
            // Covers scrolls before the first list and players without toys; the remainder below
            // would otherwise divide by zero.
            if (order.Count == 0)
                return;

            // Wraps at the end: with three toys the index goes 0, 1, 2, 0. A single toy is
            // followed by itself.
            orderIndex = (orderIndex + 1) % order.Count;
            // Has to come before Show, which overwrites the outgoing toy.
            _onDisplayPickupAnimation.Raise(shown);
            Show();
        }

        void Show()
        {
            shown = order.Count == 0 ? null : CardOf(pickups[order[orderIndex]]);
            observer.OnNext(shown);
        }
    }
}

/// <summary>
/// The card of the player who knocked the local player out. It shows a single toy and does not scroll.
/// </summary>
public sealed class CoreHeroStatisticCardModel(
    IProfileDataProvider profile,
    ISocialProfileDataProvider items,
    IRewardPickupCardFactory pickupCards,
    IMediator mediator
) : HeroStatisticCardModel(profile, items, pickupCards, mediator)
{
    /// <summary>
    /// Replaces the carousel, the only listener to scrolls, so ScrollPickups has no effect here and
    /// SecondaryPickup stays at its initial null.
    /// </summary>
    public override IObservable<IPickupCardPresentationModel?> Pickup =>
        ProfileDataProvider.Pickups.Select(pickups => pickups.Count == 0 ? null : CardOf(pickups[0]));
}
