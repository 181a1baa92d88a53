/*
 * Binds hero models to card views: the base view fills in the icon, name, rarity and face and
 * wires the click, and HeroCardControl adds level, progress, shards, badge and choice. Values that
 * can change arrive through subscriptions in modelBindings, and their handlers also read
 * PoolableModel for what the published value lacks. The order of subscriptions matters, because
 * ShowBars uses a flag that ShowHint stores. SetDependency has to supply the badge binder before a
 * model publishes its notification.
 */
namespace Pexa.Meta.Presenters.Cards;

public class BaseHeroCardControl : CardControl<IBaseHeroCardPresentationModel>
{
    public Button Button { get; set; } = null!;
    public AsyncImageLoader HeroIcon { get; set; } = null!;
    public PexaTextWrapper Title { get; set; } = null!;
    public RarityLabelControl Rarity { get; set; } = null!;
    public DebugInfoControl? DebugInfo { get; set; }

    protected override void OnModelUpdate(IBaseHeroCardPresentationModel model, CompositeDisposable modelBindings)
    {
        Sizes.SwitchState(model.SizeType);
        HeroIcon.LoadSpriteByPath(model.HeroIcon);
        Title.SetAlias(model.HeroUnit.StaticHeroModel.NameAlias);
        Rarity.SetBinding(model.RaritySettings.RarityId);
        Face.Show(model.RaritySettings, model.BackgroundModel);
        DebugInfo?.SetBinding(model.Id);
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(FollowHighlight(model));
    }
}

public sealed class HeroCardControl : BaseHeroCardControl
{
    INotificationBinderStrategy _badges = null!;
    /// <summary>
    /// Set by ShowHint and read by ShowBars, which hides the white bar while it is true.
    /// </summary>
    bool _isReadyToUpgrade;

    [States(typeof(HeroCardState))]
    public StateSwitcher Looks { get; set; } = null!;

    [States(typeof(HeroCardProgressState))]
    public StateSwitcher Hints { get; set; } = null!;
    public SceneObject Level { get; set; } = null!;
    public LabelControl LevelLabel { get; set; } = null!;
    public Graphic LevelPlate { get; set; } = null!;

    /// <summary>Dots that show the hero's level: one is lit for each.</summary>
    public SceneObject[] Pips { get; set; } = [];
    public SceneObject ChosenMark { get; set; } = null!;
    public SceneObject Bars { get; set; } = null!;
    public ProgressBarControl GreenBar { get; set; } = null!;
    public ProgressBarControl WhiteBar { get; set; } = null!;
    public LabelControl AdditionReward { get; set; } = null!;
    public SceneObject ShardBar { get; set; } = null!;
    public Slider Shards { get; set; } = null!;
    public LabelControl ShardsLabel { get; set; } = null!;
    public SoundButton SoundButton { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;
    public MetaTutorialHeroCardClickElement? Tutorial { get; set; }

    public void SetDependency(INotificationBinderStrategy badges) => _badges = badges;

    protected override void OnModelUpdate(
        IBaseHeroCardPresentationModel poolableModel,
        CompositeDisposable modelBindings
    )
    {
        base.OnModelUpdate(poolableModel, modelBindings);
        // The signature accepts any base model, but this view needs the wider interface: another
        // model throws InvalidCastException here, after the base part has been bound.
        var model = (IHeroCardPresentationModel)poolableModel;
        var selectable = model as ISelectablePresentationModel;

        // Some models never publish these values, and the view may have shown another hero before.
        Level.Active = false;
        Bars.Active = false;
        ChosenMark.Active = false;

        // For a model that can't be selected, -1 replaces the id that an earlier model may have
        // left in the tutorial element.
        Tutorial?.AttachId(selectable == null ? -1 : model.Id);
        modelBindings.Add(model.State.Subscribe(ShowState));
        // Has to precede the ProgressBar subscription. If both publish their current value on
        // subscribing, ShowBars then works with this model's flag and not with the last one's.
        modelBindings.Add(model.ProgressState.Subscribe(ShowHint));
        modelBindings.Add(model.ProgressBar.Subscribe(ShowBars));
        modelBindings.Add(model.LevelLabel.Subscribe(level => ShowLevel(level.Label, level.IsCommon)));
        modelBindings.Add(model.EnableSoundButton.Subscribe(sounds => SoundButton.Enabled = sounds));
        modelBindings.Add(model.Notification.Subscribe(badge => _badges.SetBinding(Badge, badge)));
        if (selectable != null)
            modelBindings.Add(selectable.Chosen.Subscribe(isChosen => ChosenMark.Active = isChosen));
    }

    void ShowState(HeroCardState state)
    {
        Looks.SwitchState(state);
        // Only a customization model can have shards. For another model the cast gives null, which
        // hides the bar and sets the slider to 0.
        var collected = PoolableModel as ICustomizationHeroCardPresentationModel;
        var shards = collected?.ShardsLabelModel;
        ShardBar.Active = shards != null;
        Shards.Value = shards == null ? 0 : collected!.ShardsShare;
        ShardsLabel.SetBinding(shards);
        AdditionReward.SetBindingAndSetActive((PoolableModel as RewardHeroCardPresentationModel)?.AdditionalReward);
    }

    void ShowHint(HeroCardProgressState state)
    {
        _isReadyToUpgrade = state == HeroCardProgressState.CommonReadyToUpgrade;
        Hints.SwitchState(state);
    }

    /// <summary>
    /// Shows the progress bars. The white one covers the green one, except for the part that a reward adds.
    /// </summary>
    void ShowBars(IProgressBarWithLabelPresentationModel? bar)
    {
        // A null bar hides the bars, and so does a hero at the maximum level, though in that case
        // the bindings below are still updated.
        Bars.Active = bar != null && !PoolableModel.HeroUnit.IsMaxLevel;
        if (bar == null)
            return;

        // A reward model can bring a separate bar for the white part. If it has none, both bars
        // are bound to the same model.
        var white = (PoolableModel as RewardHeroCardPresentationModel)?.AlwaysWhiteBar ?? bar;
        GreenBar.SetBinding(bar.ProgressBarModel);
        // Null hides the white bar, so a hero that is ready to upgrade shows the whole green one.
        WhiteBar.SetBindingAndSetActive(_isReadyToUpgrade ? null : white.ProgressBarModel);
    }

    void ShowLevel(LabelModel label, bool isCommon)
    {
        Level.Active = true;
        LevelPlate.Enabled = isCommon;
        LevelLabel.SetBinding(label);
        // Level 3 lights the pips at indexes 0 to 2. A level above the number of pips lights them
        // all.
        foreach (var (index, pip) in Pips.Index())
            pip.Active = index < PoolableModel.HeroUnit.Level;
    }
}
