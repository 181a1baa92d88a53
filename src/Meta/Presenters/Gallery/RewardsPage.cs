/*
 * Runs the wallet and the gift badges on a player state that the page makes for itself, so only
 * the mediator and the claim model come from outside. SetDependency has to run before OnStart,
 * because the purses and the claim button use both. A click on Claim starts a claim and changes
 * the state that the purses were built on, and a click on a gift consumes the badge with the same
 * index. What the page subscribes to goes into OnDestroyDisposables and ends with it.
 */
using Kestro.Mediator;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.Presenters;
using Pexa.Meta.State;
using Quorl;

namespace Pexa.Meta.Gallery;

/// <summary>
/// Shows coins that fly into the wallet, and gifts with a badge that disappears when they are clicked.
/// </summary>
sealed class RewardsPage : UIElementBase
{
    const int Prize = 250;

    readonly PlayerState _state = new(PlayerConverter.Convert(new pexaDTO.Player()));
    IMediator _mediator = null!;
    ICurrencyAnimationClaimModel _claims = null!;
    int _completed;

    public CurrencyPanelControl Wallet { get; set; } = null!;
    public ButtonControl Claim { get; set; } = null!;
    public ButtonControl Hide { get; set; } = null!;
    public PexaTextWrapper Completed { get; set; } = null!;
    public BadgeNotificationControl AllGifts { get; set; } = null!;
    public Button[] Gifts { get; set; } = [];

    public void SetDependency(IMediator mediator, ICurrencyAnimationClaimModel claims)
    {
        _mediator = mediator;
        _claims = claims;
    }

    protected override void OnStart()
    {
        BindWallet();
        BindGifts();
    }

    void BindWallet()
    {
        // NoFile reads null and drops what is written, so these preferences don't outlive the
        // page.
        var prefs = new PlayerPrefsJSONBase("gallery", new NoFile());
        int[] types = [CurrencyConstants.RUBY, CurrencyConstants.GOLD];
        // The query is lazy: the models are made when the collection enumerates it, ruby first and
        // then gold, and a second enumeration would make new ones.
        var purses = types.Select(type => new PlayerCurrencyModel(type, 0, _state, prefs, _mediator, _claims));
        Wallet.SetBinding(
            new CurrencyPanelPresentationModel(new CommonCollectionModel(purses), showsStoreButton: true)
        );
        Claim.SetBinding(GalleryButton.Named($"Claim {Prize}", ClaimCoins));
        Hide.SetBinding(GalleryButton.Named("Wallet", () => Wallet.Object.Active = !Wallet.Object.Active));
    }

    void ClaimCoins()
    {
        // The count goes up only when the claim model runs the callback; the state below gets its
        // coins without waiting for it.
        _claims.Claim(
            CurrencyConstants.GOLD,
            Prize,
            Claim.Object.Get<RectTransform>()!,
            () => Completed.Text = $"Claims completed: {++_completed}"
        );
        _state.Change(player =>
            player.AddCurrency(new pexaDTO.Currency { Type = CurrencyConstants.GOLD, Amount = Prize })
        );
    }

    void BindGifts()
    {
        var gifts = new NewGifts(new GiftStorage(), Gifts.Length);
        gifts.Initialize();
        var parent = new NotificatorUnitAggregator(showCount: true, new CollectionNotificatorUnit(gifts));
        OnDestroyDisposables.Add(parent.Model.Subscribe(AllGifts.SetBindingAndSetActive));
        foreach (var (id, gift) in Gifts.Index())
        {
            OnDestroyDisposables.Add(
                gifts.GetItemModel(id).Subscribe(gift.Object.Find<BadgeNotificationControl>()!.SetBindingAndSetActive)
            );
            OnDestroyDisposables.Add(gift.Clicked.Subscribe(_ => gifts.Consume(id)));
        }
        OnDestroyDisposables.Add(gifts);
    }

    /// <summary>Stores the badges in a separate file, so that the gallery doesn't change those of the game.</summary>
    sealed class GiftStorage() : KeyValueStorage("gallery.dat"), INotificationsKeyValueStorage;

    sealed class NewGifts(INotificationsKeyValueStorage storage, int count)
        : PersistentCollectionNotificator(storage, BadgeNotificationIconType.Default)
    {
        protected override NotificatorKey GetValueKey => NotificatorKey.NewTaunt;

        /// <summary>
        /// The targets are the indices that Gifts.Index() yields in BindGifts: three gifts give 0,
        /// 1 and 2. If the two numberings differed, a click would consume another gift's badge.
        /// </summary>
        protected override void OnInitialize(CompositeDisposable subscriptions) =>
            SetPossibleNotificationTargets(Enumerable.Range(0, count), setAsConsumed: false);
    }

    sealed class NoFile : ILocalPrefsIOController<string>
    {
        public string? Read(string fileName) => null;

        public void WriteFile(string fileName, string data) { }
    }
}
