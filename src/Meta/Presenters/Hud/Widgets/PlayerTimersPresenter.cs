/*
 * Creates a model for each configured timer and binds it to that timer's control. The receiver has
 * to be set before OnStart, which builds the models once. From then on the presenter only decides
 * whether a control has a model, and the control itself follows the amount.
 */
using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.Presenters.Hud;

/// <summary>Shows timers from the state machine of the player's own hero.</summary>
public sealed class PlayerTimersPresenter : UIElementBase
{
    IPlayerTimersEventReceiver? _receiver;

    public TimerSetup[] Timers { get; set; } = [];

    public void SetDependency(IPlayerTimersEventReceiver receiver) => _receiver = receiver;

    protected override void OnStart()
    {
        // Without a receiver there is nothing to listen to, and the controls stay unbound.
        if (_receiver == null)
            return;
        foreach (var setup in Timers)
        {
            var timer = new PlayerTimerPresentationModel(_receiver, setup.Timer);
            // With HideWhenReady, an amount of 0.4 yields the timer and 1 yields null.
            // DistinctUntilChanged lets through only the switch between the two, so the control
            // isn't bound anew at every step of the amount.
            OnDestroyDisposables.Add(
                timer
                    .Amount.Select(amount => setup.HideWhenReady && amount >= 1 ? null : timer)
                    .DistinctUntilChanged()
                    .Subscribe(setup.Control.SetBindingAndSetActive)
            );
        }
    }

    public sealed class TimerSetup : IOwnedData
    {
        public PlayerTimerControl Control { get; set; } = null!;
        public TimerRefSo Timer { get; set; } = new();
        public bool HideWhenReady { get; set; }
    }
}

public sealed class PlayerTimerControl : BaseControl<IPlayerTimerPresentationModel>
{
    public Image? ImageProgress { get; set; }
    public Slider? SliderProgress { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(
            Model.Amount.Subscribe(amount =>
            {
                // Either display may be left out, and the assignment is then skipped.
                ImageProgress?.FillAmount = amount;
                SliderProgress?.Value = amount;
            })
        );
}
