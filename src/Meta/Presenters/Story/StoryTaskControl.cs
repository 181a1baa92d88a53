/*
 * Shows one story task in a pooled control. OnModelUpdate sets the plain values directly and keeps
 * its subscriptions in modelBindings, so that a reused control stops following its earlier task.
 * SetDependency has to run before the first binding, which already asks for the badge.
 */
using Pexa.Meta.Presenters.Helpers;

namespace Pexa.Meta.Presenters.Story;

public sealed class StoryTaskControl : PoolableBaseControl<IStoryTaskPresentationModel>
{
    IStoryQuestNotificatorUnit _questBadges = null!;
    INotificationBinderStrategy _badges = null!;

    [States(typeof(StoryTaskState))]
    public StateSwitcher Switcher { get; set; } = null!;

    [States(typeof(StoryTaskPaddingState))]
    public StateSwitcher Padding { get; set; } = null!;
    public CardHolder[] Rewards { get; set; } = [];
    public LabelControl Header { get; set; } = null!;
    public ProgressBarControl Progress { get; set; } = null!;
    public ExtendedImage Subject { get; set; } = null!;
    public SceneObject Highlight { get; set; } = null!;
    public ButtonControl Action { get; set; } = null!;
    public DebugInfoControl? DebugInfo { get; set; }
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;
    public HoverDetector Hover { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;

    public void SetDependency(IStoryQuestNotificatorUnit questBadges, INotificationBinderStrategy badges)
    {
        _questBadges = questBadges;
        _badges = badges;
    }

    protected override void OnModelUpdate(IStoryTaskPresentationModel model, CompositeDisposable modelBindings)
    {
        Header.SetBindingAndSetActive(model.Header);
        Subject.LoadSpriteByPathOrDisable(model.IconPath);
        BindingHelper.BindArray(model.Rewards, Rewards, setActive: true);
        Action.SetBindingAndSetActive(model.ClaimButton);
        Progress.SetBindingAndSetActive(model.Progress);
        DebugInfo?.SetBinding(model.Id);
        Padding.SwitchState(model.PaddingState);
        Switcher.SwitchState(model.State);

        // Hovering only informs the model. The frame and the prompts change through IsHighlighted
        // below, so they look the same when something other than the pointer sets the highlight.
        modelBindings.Add(Hover.OnHoverEnter.Subscribe(_ => model.SetHighlighted(true)));
        modelBindings.Add(Hover.OnHoverExit.Subscribe(_ => model.SetHighlighted(false)));
        modelBindings.Add(
            model.IsHighlighted.Subscribe(isHighlighted =>
            {
                Highlight.Active = isHighlighted;
                PromptButtonsSwitcher.Switch(isHighlighted);
            })
        );
        // The handle stays attached to this control's rectangle only while the task is bound,
        // since the control may show another task afterwards.
        modelBindings.Add(model.CurrencyAnimationHandle.Attach(Rect));
        // The badge is found by the task's id, and every model that the stream sends is bound
        // anew.
        modelBindings.Add(_questBadges.GetItemModel(model.Id).Subscribe(badge => _badges.SetBinding(Badge, badge)));
    }
}
