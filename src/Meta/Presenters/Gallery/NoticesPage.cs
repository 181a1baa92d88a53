/*
 * Binds two groups of tooltip triggers, a button that opens a dialog, and the dialog's own
 * buttons. Opening only activates the dialog's object, while closing goes through Leave, which the
 * close button and the cancel button share. The yes button publishes two toasts and leaves the
 * dialog open. SetDependency has to run before OnStart, because the reward tooltips and the toasts
 * use what it stores.
 */
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Gallery;

/// <summary>Tooltips in the corners, and a dialog over the blurred screen that sends toasts.</summary>
sealed class NoticesPage : UIElementBase
{
    IToastPublisher _toasts = null!;
    ICurrencyAnimationClaimModel _claims = null!;

    public PexaTooltipTrigger[] Descriptions { get; set; } = [];
    public PexaTooltipTrigger[] Rewards { get; set; } = [];
    public ButtonControl Ask { get; set; } = null!;
    public PopWindowAnimator Dialog { get; set; } = null!;
    public PoolableButtonsControl Buttons { get; set; } = null!;
    public ButtonControl Close { get; set; } = null!;

    public void SetDependency(IToastPublisher toasts, ICurrencyAnimationClaimModel claims)
    {
        _toasts = toasts;
        _claims = claims;
    }

    protected override void OnStart()
    {
        // The triggers receive the method itself and not its result, so a trigger can ask for
        // tooltip data when it needs some.
        foreach (var trigger in Descriptions)
            trigger.SetBinding(Description);
        foreach (var trigger in Rewards)
            trigger.SetBinding(AllCurrencies);
        Ask.SetBinding(GalleryButton.Named("Ask me", () => Dialog.Object.Active = true));
        Close.SetBinding(GalleryButton.Named("", Leave));

        // Both models are kept in locals so that the instances subscribed to here are the very
        // ones shown by the dialog.
        var yes = ButtonPresentationModel.YesButton;
        var cancel = ButtonPresentationModel.CancelButton;
        yes.OnClick.Subscribe(_ => Toast());
        cancel.OnClick.Subscribe(_ => Leave());
        Buttons.SetBinding(new PoolableButtonsPresentationModel(cancel, yes));
    }

    static TooltipData Description() =>
        new DescriptionTooltipData(
            LabelModel.Literal("Style points"),
            LabelModel.Literal("Dress up your heroes to earn them. A hundred make a token."),
            DescriptionTooltipSizeType.Medium
        );

    TooltipData AllCurrencies()
    {
        string[] icons =
        [
            "gold",
            "ruby",
            "token",
            "token_shard",
            "event1",
            "event2",
            "gacha1",
            "gacha2",
            "style",
            "crown",
        ];
        // Builds new image models on each call, one for each icon name, which becomes a path such
        // as "currencies/gold".
        return new QuestMilestoneTooltipData(
            new CommonCollectionModel(icons.Select(icon => new FlyableImageModel(0, $"currencies/{icon}", _claims))),
            LabelModel.Literal("All that can be won")
        );
    }

    /// <summary>
    /// The object is switched off in the callback, after the closing animation, since doing it at
    /// once would hide the animation.
    /// </summary>
    void Leave() => Dialog.AnimateClose(() => Dialog.Object.Active = false);

    void Toast()
    {
        _toasts.Publish(new ToastModel(LabelModel.Literal("Your toast is ready")));
        _toasts.Publish(new ToastModel(LabelModel.Literal("Welcome back, Wobble!"), ToastNotificationType.LoginInfo));
    }
}
