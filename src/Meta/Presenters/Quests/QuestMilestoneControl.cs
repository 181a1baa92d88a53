namespace Pexa.Meta.Presenters.Quests;

/// <summary>A milestone of the quests. A click claims its reward, or shows what the reward will be.</summary>
public sealed class QuestMilestoneControl : PoolableBaseControl<QuestMilestoneModel>
{
    [States(typeof(QuestMilestoneState))]
    public StateSwitcher Switcher { get; set; } = null!;

    [States(QuestMilestoneModel.DEFAULT, QuestMilestoneModel.FINAL)]
    public StateSwitcher Final { get; set; } = null!;
    public PexaTooltipTrigger Trigger { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public LabelControl Index { get; set; } = null!;

    protected override void OnModelUpdate(QuestMilestoneModel model, CompositeDisposable modelBindings)
    {
        Index.SetBindingAndSetActive(model.Index);
        Final.SwitchState(model.FinalState);
        Trigger.SetBinding(model.TooltipData);
        modelBindings.Add(model.State.Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(Button.Clicked.WithLatestFrom(model.State, (_, state) => state).Subscribe(Press));
        modelBindings.Add(model.OnExternalClick.Subscribe(_ => Button.Click()));
    }

    void Press(QuestMilestoneState state)
    {
        if (state == QuestMilestoneState.WeeklyAvailable)
            PoolableModel.Click();
        else if (
            state == QuestMilestoneState.WeeklyUnavailable
            && PoolableModel.MilestoneType == QuestMilestoneType.Weekly
        )
            Trigger.ShowTooltip();
    }
}
