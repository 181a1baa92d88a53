/*
 * Connects the view of a death to its model: the killer or an environment card, the cause, and the
 * wait for the respawn. The parts are subscribed separately in one pass, so one can change without
 * the others being bound again, and all the subscriptions go into the bindings of the current
 * model.
 */
using Pexa.Meta.Presenters.Profile;

namespace Pexa.Meta.Presenters.Hud;

public sealed class DeathScreenControl : BaseControl<IDeathScreenModel>
{
    public HeroStatisticCardControl KillerCard { get; set; } = null!;

    /// <summary>The killer's hero, shown together with the card.</summary>
    public SceneObject Killer { get; set; } = null!;
    public EnvironmentDeathCardControl DeathCard { get; set; } = null!;
    public LabelControl Cause { get; set; } = null!;
    public PexaTextWrapper RespawnTime { get; set; } = null!;
    public ProgressBarControl Bar { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Killer is a plain scene object with no model of its own, so it is switched here: a null
        // card turns it off.
        modelBindings.Add(
            Model.KillerCard.Subscribe(card =>
            {
                KillerCard.SetBindingAndSetActive(card);
                Killer.Active = card != null;
            })
        );
        modelBindings.Add(Model.EnvironmentDeathCard.Subscribe(DeathCard.SetBindingAndSetActive));
        modelBindings.Add(Model.KillerName.Subscribe(Cause.SetBindingAndSetActive));
        modelBindings.Add(Model.ProgressBar.Subscribe(Bar.SetBindingAndSetActive));
        modelBindings.Add(Model.RespawnTimer.Subscribe(seconds => RespawnTime.Set(seconds)));
    }
}
