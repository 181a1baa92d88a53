/*
 * Binds a gacha button to its price, labels and state. Model.Ads is read once per binding and
 * shows either Cost or the two ads objects, never both, while State is a stream that keeps
 * switching the look for as long as the binding lasts.
 */
namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaButtonControl : BaseControl<GachaButtonPresentationModel>
{
    public ButtonWithPriceControl Key { get; set; } = null!;
    public LabelControl Rolls { get; set; } = null!;
    public LabelControl Limit { get; set; } = null!;
    public SceneObject Cost { get; set; } = null!;
    public SceneObject AdsLabel { get; set; } = null!;
    public SceneObject AdsIcon { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Key.SetBinding(Model.ButtonModel);
        Cost.Active = !Model.Ads;
        AdsLabel.Active = Model.Ads;
        AdsIcon.Active = Model.Ads;
        Limit.SetBindingAndSetActive(Model.LimitLabel);
        Rolls.SetBindingAndSetActive(Model.RollsCountLabel);
        modelBindings.Add(Model.State.Subscribe(state => Switcher.SwitchState(state)));
    }
}
