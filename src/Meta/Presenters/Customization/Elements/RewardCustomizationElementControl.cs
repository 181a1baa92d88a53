/*
 * Shows a style option as a reward, by handing the nested option model to the ordinary option
 * control and adding two labels. It subscribes to nothing itself, so its own parts change only
 * when a model is bound, while the nested control looks after its live state.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

public sealed class RewardCustomizationElementControl
    : PoolableBaseControl<IRewardCustomizationElementPresentationModel>
{
    public CustomizationElementControl Swatch { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;
    public LabelControl Counter { get; set; } = null!;

    protected override void OnModelUpdate(
        IRewardCustomizationElementPresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        Swatch.SetBinding(model.CustomizationElement);
        Description.SetBinding(model.BottomLabel);
        Counter.SetBindingAndSetActive(model.CounterLabel);
    }
}
