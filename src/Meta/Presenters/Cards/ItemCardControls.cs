/*
 * Binds emojis, pickups and taunts to cards. The generic base sets what they share, and each
 * derived view calls it first and then fills in its own picture and marks. Size, face, title and
 * rarity are read once for each binding, while state, highlight, choice and notification follow
 * the model through modelBindings.
 */
namespace Pexa.Meta.Presenters.Cards;

public abstract class BaseCustomizationCardControl<T> : CardControl<T>
    where T : class, ICustomizationCardPresentationModel
{
    /// <summary>
    /// Comes from SetDependency and is null until then. It has to be set before a model publishes
    /// its notification, because the handler in OnModelUpdate uses it without a check.
    /// </summary>
    INotificationBinderStrategy _badges = null!;

    [States(typeof(CustomizationCardState))]
    public StateSwitcher Looks { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public RarityLabelControl Rarity { get; set; } = null!;
    public SceneObject ChosenMark { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;
    public DebugInfoControl? DebugInfo { get; set; }

    public void SetDependency(INotificationBinderStrategy badges) => _badges = badges;

    protected override void OnModelUpdate(T model, CompositeDisposable modelBindings)
    {
        Sizes.SwitchState(model.SizeType);
        Face.Show(model.RaritySettings, model.CardBackground);
        Title.SetBinding(model.Label);
        Rarity.SetBinding(model.RaritySettings.RarityId);
        DebugInfo?.SetBinding(model.Id);
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(model.State.Subscribe(Looks.SwitchState));
        modelBindings.Add(FollowHighlight(model));
        modelBindings.Add(model.Chosen.Subscribe(isChosen => ChosenMark.Active = isChosen));
        modelBindings.Add(model.Notification.Subscribe(badge => _badges.SetBinding(Badge, badge)));
    }
}

public sealed class EmojiCardControl : BaseCustomizationCardControl<IEmojiCardPresentationModel>
{
    public EmojiImageControl Picture { get; set; } = null!;

    protected override void OnModelUpdate(IEmojiCardPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        // The picture is a control with a model of its own, and decides itself between still and
        // animated.
        Picture.SetBinding(model.EmojiImage);
    }
}

public sealed class PickupCardControl : BaseCustomizationCardControl<IPickupCardPresentationModel>
{
    public ExtendedImage Picture { get; set; } = null!;
    public SceneObject BaseLabel { get; set; } = null!;

    protected override void OnModelUpdate(IPickupCardPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Picture.LoadSpriteByPath(model.Image);
        // The pattern is also false for a model without the customization interface, so a view
        // that showed a default pickup before hides the label again.
        BaseLabel.Active = model is ICustomizationPickupCardPresentationModel { IsDefault: true };
    }
}

public sealed class TauntCardControl : BaseCustomizationCardControl<ITauntCardPresentationModel>
{
    public ExtendedImage Picture { get; set; } = null!;
    public SceneObject WinPoseMark { get; set; } = null!;
    public SceneObject DefPoseMark { get; set; } = null!;

    protected override void OnModelUpdate(ITauntCardPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Picture.LoadSpriteByPath(model.Image);
        // Both marks are written on each binding, so that a reused view doesn't keep those of an
        // earlier taunt. A model without the customization interface shows neither.
        WinPoseMark.Active = model is ICustomizationTauntCardPresentationModel { WinPose: true };
        DefPoseMark.Active = model is ICustomizationTauntCardPresentationModel { DefPose: true };
    }
}
