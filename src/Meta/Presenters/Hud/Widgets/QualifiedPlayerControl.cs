/*
 * Shows how the player stands in the race to qualify: a caption, the progress, and cups that light
 * up while the player leads. The cups follow the state at once, but the sounds for taking and
 * losing the lead come from a second, calmed chain on the same state.
 */
using Engine.Audio;

namespace Pexa.Meta.Presenters.Hud;

public sealed class QualifiedPlayerControl : BaseControl<IQualifiedPlayerPresentationModel>
{
    public enum ActiveState
    {
        Active,
        Inactive,
    }

    public LabelControl Caption { get; set; } = null!;
    public ProgressLabelControl Progress { get; set; } = null!;
    public StampAnimator Change { get; set; } = null!;
    public StateSwitcher[] CupSwitchers { get; set; } = [];

    /// <summary>Play when the player takes the cup, and when they lose it.</summary>
    public SoundEmitter Ahead { get; set; } = null!;
    public SoundEmitter Behind { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.Label.Subscribe(Caption.SetBinding));
        // Each new progress model is bound first, and then its updates play the stamp. Switch
        // drops the updates of the model before it, so an old one can't set off the animation.
        modelBindings.Add(
            Model
                .Progress.Do(Progress.SetBindingAndSetActive)
                .Select(count => count.OnUpdate)
                .Switch()
                .Subscribe(_ => Change.Play())
        );
        modelBindings.Add(
            Model.State.Subscribe(state =>
            {
                foreach (var cup in CupSwitchers)
                    cup.SwitchState(state == QualifiedState.Leading ? ActiveState.Active : ActiveState.Inactive);
            })
        );
        // The second DistinctUntilChanged is needed because a brief loss of the lead that Debounce
        // swallows would otherwise deliver Leading twice. For leading, behind, leading, behind,
        // the first two are silent, then Ahead plays, then Behind.
        modelBindings.Add(
            Model
                .State.DistinctUntilChanged()
                // At a start, places change all the time.
                .Debounce(1)
                .DistinctUntilChanged()
                // All have the cup until somebody scores, and that isn't lost.
                .SkipWhile(state => state == QualifiedState.Leading)
                .Skip(1)
                .Where(_ => Object.IsActiveInStage)
                .Subscribe(state => (state == QualifiedState.Leading ? Ahead : Behind).Play())
        );
    }
}
