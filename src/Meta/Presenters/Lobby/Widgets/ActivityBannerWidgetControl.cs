/*
 * Shows one event or offer at a time and lets the player page through them. Swipes and the idle
 * timer only ask the model to move; the page turns when the model answers through OnSwipe, which
 * starts the fade and updates the dots. ShowPage draws the current item without a fade, at binding
 * and when a new swipe interrupts a running one.
 */
using Pexa.Meta.Presenters.Helpers;

namespace Pexa.Meta.Presenters.Lobby;

/// <summary>
/// Advertises current events and offers. It turns its pages by itself, except while the player touches it.
/// </summary>
public sealed class ActivityBannerWidgetControl : BaseControl<IActivityBannerWidgetPresentationModel>
{
    const string ACTIVE_PEGINATOR_STATE = "Active",
        INACTIVE_PEGINATOR_STATE = "Inactive";

    /// <summary>
    /// Seconds since the last touch or automatic turn. Binding another model doesn't reset it.
    /// </summary>
    float _idleSeconds;

    public TimerLabelControl Timer { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public ExtendedImage Background { get; set; } = null!;
    public ExtendedImage? Overlay { get; set; }
    public GradientEffect Tint { get; set; } = null!;
    public ExtendedImage Front { get; set; } = null!;

    /// <summary>Animates the title and the picture of each new page.</summary>
    public AppearBounceAnimator Page { get; set; } = null!;
    public StateSwitcher[] Dots { get; set; } = [];
    public UiSwiper UiSwiper { get; set; } = null!;
    public LobbyWidgetOffersAndEventsFadeContentAnimation Pages { get; set; } = null!;
    public float AutoSwipeTime { get; set; } = 5;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Too few dots are only logged: the dots are updated by walking over Dots, so an item
        // without a dot can still be shown.
        if (Dots.Length < Model.ItemsCount)
            Log.Error($"_paginationItems {Dots.Length} is less than Model.ItemsCount {Model.ItemsCount}");
        ShowPage();
        UpdatePaginationItems();

        // If the last fade is still running when a swipe begins, the current page is completed
        // first, so that the next fade doesn't start from a half-changed one.
        modelBindings.Add(Model.BeforeSwipe.Where(_ => Pages.IsPlaying).Subscribe(_ => ShowPage()));
        modelBindings.Add(Model.OnSwipe.Subscribe(Turn));
        modelBindings.Add(Streams.EveryFrame.Subscribe(time => Idle(time.Delta)));
        modelBindings.Add(UiSwiper.OnSwipeLeft.Subscribe(_ => Model.SwipePrevious()));
        modelBindings.Add(UiSwiper.OnSwipeRight.Subscribe(_ => Model.SwipeNext()));
        modelBindings.Add(UiSwiper.OnClick.Subscribe(_ => Model.Click()));
    }

    void Idle(float seconds)
    {
        // A touch holds the count at 0, so the full AutoSwipeTime has to pass after the release.
        // With 5 seconds and frames of 0.5 seconds, the tenth frame turns the page.
        _idleSeconds = UiSwiper.IsTouching ? 0 : _idleSeconds + seconds;
        if (_idleSeconds < AutoSwipeTime)
            return;
        // Any excess is dropped, so even a frame of 12 seconds turns just one page.
        _idleSeconds = 0;
        Model.SwipeNext();
    }

    void Turn(bool next)
    {
        // The animation gets the two methods as callbacks. They read the model when they are
        // called, so they show the item that is current at that moment.
        Pages.Swipe(OnSetInfo, ShowBackground, Model.BackgroundImagePath, Model.GetBackgroundPath(next), next);
        Page.AnimateAppear();
        UpdatePaginationItems();
    }

    void ShowPage()
    {
        OnSetInfo();
        ShowBackground();
    }

    void OnSetInfo()
    {
        Timer.SetBindingAndSetActive(Model.TimerLabelModel);
        Title.SetBinding(Model.Name);
        Overlay?.LoadSpriteByPathAndActive(Model.TransparentImagePath);
        Front.LoadSpriteByPathOrDisable(Model.ImagePath);
    }

    void ShowBackground()
    {
        Background.LoadSpriteByPathOrDisable(Model.BackgroundImagePath);
        BindingHelper.BindGradient(Tint, Model.BackgroundGradient);
    }

    void UpdatePaginationItems()
    {
        // A single item needs no dots, so the count becomes 0 and hides them all. With 3 items and
        // 5 dots, dots 0 to 2 are shown and 3 and 4 are hidden.
        var count = Model.ItemsCount > 1 ? Model.ItemsCount : 0;
        foreach (var (index, dot) in Dots.Index())
        {
            dot.Object.Active = index < count;
            dot.SwitchState(index == Model.ItemIndex ? ACTIVE_PEGINATOR_STATE : INACTIVE_PEGINATOR_STATE);
        }
    }
}
