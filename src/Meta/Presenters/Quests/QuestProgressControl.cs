namespace Pexa.Meta.Presenters.Quests;

/// <summary>A progress bar with milestones along it.</summary>
public sealed class QuestProgressControl : PoolableBaseControl<BaseQuestProgressModel>
{
    public CommonCollectionControl Milestones { get; set; } = null!;
    public HorizontalGroup Layout { get; set; } = null!;
    public ProgressBarControl Bar { get; set; } = null!;
    public LabelControl Count { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(BaseQuestProgressModel model, CompositeDisposable modelBindings)
    {
        modelBindings.Add(model.ProgressBar().Subscribe(Bar.SetBinding));
        modelBindings.Add(model.Collection().Subscribe(Milestones.SetBinding));
        modelBindings.Add(model.ProgressCount().Subscribe(Count.SetBinding));
        Layout.Spacing = model.GetSpacing();
        Layout.Padding = Layout.Padding with { X = (int)model.GetPadding() - (int)model.GetSpacing() };
        Switcher.SwitchState(model.State());
    }
}
