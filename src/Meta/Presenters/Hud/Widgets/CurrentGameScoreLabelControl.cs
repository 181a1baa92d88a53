namespace Pexa.Meta.Presenters.Hud;

/// <summary>
/// Shows the score, and beside it the points that have just come in. Gains in quick succession are added up, and so
/// are losses.
/// </summary>
public sealed class CurrentGameScoreLabelControl : BaseControl<ICurrentGameScoreLabelPresentationModel>
{
    int _accumulatedValue;
    bool _isStateHeld;
    BaseUiAnimation? _currentAnimation;

    public CrownsCounterAnimator Animator { get; set; } = null!;
    public PexaTextWrapper IncomeLabel { get; set; } = null!;
    public ProgressLabelControl CurrentLabel { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;
    public AnimationEntry[] Animations { get; set; } = [];

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        _accumulatedValue = 0;
        _isStateHeld = false;
        CurrentLabel.SetBinding(Model);
        Switcher.SwitchState(Model.State);
        modelBindings.Add(Model.OnUpdate.Subscribe(_ => ShowIncome(Model.Difference)));
        modelBindings.Add(Model.AnimationState.Subscribe(wanted => Animate(wanted.IsOn ? wanted.Alias.Text : null)));
    }

    void ShowIncome(int difference)
    {
        if (difference == 0)
            return;

        // The colour for points from a team mate stays until the animation of the income is over.
        if (!_isStateHeld)
        {
            Switcher.SwitchState(Model.State);
            _isStateHeld = Model.State == GameScoreVfxState.Ally;
        }

        var addsUp = IncomeLabel.Object.IsActiveInStage && difference * _accumulatedValue >= 0;
        _accumulatedValue = addsUp ? _accumulatedValue + difference : difference;
        IncomeLabel.Set(_accumulatedValue, "+0;-0");
        Animator.AnimateIncome(() => _isStateHeld = false);
    }

    void Animate(string? alias)
    {
        _currentAnimation?.Stop();
        _currentAnimation = Array.Find(Animations, entry => entry.AnimationAlias == alias)?.Animation;
        _currentAnimation?.Play();
    }

    public sealed class AnimationEntry : IOwnedData
    {
        public string AnimationAlias { get; set; } = "";
        public BaseUiAnimation Animation { get; set; } = null!;
    }
}
