/*
 * Starts the home screen: plays the reward animation of the last match, listens for the key that
 * leaves the game, binds the panels, and requests some sprites a little later. SetDependency has
 * to fill the fields first, since OnModuleStart uses them in one pass. Subscriptions and handles
 * go into OnDestroyDisposables, so that they end with the module.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.Presenters.Lobby;

/// <summary>The module of the lobby, which is the home screen.</summary>
public sealed partial class LobbyModulePresenter : ModulePresenter
{
    const float SettleSeconds = 1.5f;

    ISpriteRepository _sprites = null!;
    IPlayGamePresentationModel _playGame = null!;
    ISocialPanelModel _socials = null!;
    ILeaveFeedbackService _feedback = null!;
    ActivityBanners _banners = null!;
    IVirtualPromptButtonFactory _keys = null!;
    IMetaNavigator _navigator = null!;
    IPendingCurrencyAnimation _currencyAnimation = null!;
    IGlobalPendingCurrencyAnimations _globalAnimations = null!;

    public PlayGameControl PlayPanel { get; set; } = null!;
    public FeedbackControl Feedback { get; set; } = null!;
    public SocialPanelControl Socials { get; set; } = null!;
    public ActivityBannerWidgetControl Banner { get; set; } = null!;

    /// <summary>Point from which the reward of the last match flies into the wallet.</summary>
    public RectTransform TokenPlace { get; set; } = null!;

    /// <summary>
    /// Paths of sprites that take a moment to render. They are requested in advance, so that the search window has
    /// them from its first frame.
    /// </summary>
    public string[] WarmSprites { get; set; } = [];

    public override ModuleName ModuleName => ModuleName.Lobby;

    public void SetDependency(
        IPlayGamePresentationModel playGame,
        ISocialPanelModel socials,
        ILeaveFeedbackService feedback,
        ActivityBanners banners,
        IVirtualPromptButtonFactory keys,
        IMetaNavigator navigator,
        IPendingCurrencyAnimation currencyAnimation,
        IGlobalPendingCurrencyAnimations globalAnimations,
        ISpriteRepository sprites
    )
    {
        _sprites = sprites;
        _playGame = playGame;
        _socials = socials;
        _feedback = feedback;
        _banners = banners;
        _keys = keys;
        _navigator = navigator;
        _currencyAnimation = currencyAnimation;
        _globalAnimations = globalAnimations;
    }

    protected override void OnModuleStart()
    {
        // The place is attached before the trigger below, so that the animation has its starting
        // point when it is set off.
        OnDestroyDisposables.Add(_globalAnimations.AfterBattleHandle.Attach(TokenPlace));
        _currencyAnimation.Trigger(CurrencyAnimationSourceType.AfterBattleRewardClaim);

        OnDestroyDisposables.Add(LeaveGameKey.Listen(_keys, _navigator, Object));

        // This model is created anew at each start, unlike those of the play and social panels,
        // which are passed in.
        Feedback.SetBindingAndEnableSceneObject(new FeedbackPresentationModel(_feedback));
        PlayPanel.SetBinding(_playGame);
        BindProgress();
        Socials.SetBinding(_socials);
        OnDestroyDisposables.Add(_banners.Widget.Subscribe(Banner.SetBindingAndSetActive));
        // The wait of 1.5 seconds keeps this work away from the start of the screen. If the module
        // is destroyed sooner, the subscription is gone and WarmUp doesn't run.
        OnDestroyDisposables.Add(Streams.After(SettleSeconds).Subscribe(_ => WarmUp()));
    }

    void WarmUp()
    {
        // The results are dropped, since the request itself is what counts. With the default empty
        // array nothing happens.
        foreach (var path in WarmSprites)
            _sprites.Get(path);
    }
}
