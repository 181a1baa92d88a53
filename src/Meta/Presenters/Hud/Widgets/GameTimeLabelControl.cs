/*
 * Shows the match clock and the call to hurry up. Both controls only react to streams of their
 * models: the clock takes its text and its state separately, while each new alias of the call sets
 * the caption and starts its flight.
 */
namespace Pexa.Meta.Presenters.Hud;

public sealed class GameTimeLabelControl : BaseControl<IGameTimeLabelPresentationModel>
{
    /// <summary>The clock with everything around it, which is hidden as a whole.</summary>
    public SceneObject Face { get; set; } = null!;
    public PexaTextWrapper Time { get; set; } = null!;
    public GameTimeAnimator Animator { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.Timer.Subscribe(text => Time.SetFixedString(text)));
        modelBindings.Add(Model.TimerState.Subscribe(ShowState));
    }

    void ShowState(GameTimerState state)
    {
        // Any state but Hidden shows the clock, and any but Red gives it the default colour, so a
        // state added later is visible and plain unless it is handled here.
        Face.Active = state != GameTimerState.Hidden;
        if (state == GameTimerState.Red)
            Animator.SwitchLabelColorToRed();
        else
            Animator.SwitchLabelColorToDefault();
    }
}

public sealed class HurryUpLabelControl : BaseControl<IHurryUpLabelPresentationModel>
{
    public HurryUpLabelAnimator Flight { get; set; } = null!;
    public PexaTextWrapper Caption { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(
            Model.Alias.Subscribe(alias =>
            {
                // The caption is replaced first, so that the flight doesn't start with the
                // previous text.
                Caption.SetAlias(alias.Text);
                Flight.Animate();
            })
        );
}
