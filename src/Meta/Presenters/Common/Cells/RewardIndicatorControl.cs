/*
 * Shows a reward's icon and amount as they are at binding; neither is subscribed, so a change
 * needs another binding.
 */
namespace Pexa.Meta.Presenters.Common;

public sealed class RewardIndicatorControl : BaseControl<RewardIndicatorModel>
{
    public ExtendedImage Icon { get; set; } = null!;
    public PexaTextWrapper Amount { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Icon.LoadSpriteByPath(Model.Icon);
        Amount.Set(Model.Amount);
    }
}
