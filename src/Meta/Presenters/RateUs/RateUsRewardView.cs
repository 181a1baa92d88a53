using Kestro.Mediator;
using Pexa.Meta.Operations;

namespace Pexa.Meta.Presenters.RateUs;

/// <summary>Shows the reward for a rating, which is gold or rubies.</summary>
public sealed class RateUsRewardView : SceneBehaviour
{
    const string Gold = "currency_gold",
        Rubies = "currency_rubies";

    IMediator _mediator = null!;

    [States(Gold, Rubies)]
    public StateSwitcher Switcher { get; set; } = null!;
    public PexaTextWrapper Count { get; set; } = null!;

    public void SetDependency(IMediator mediator) => _mediator = mediator;

    protected override void OnEnabled()
    {
        if (_mediator.Dispatch(new RateUsQuery.GetReward()).Currencies.FirstOrDefault() is not { } gift)
            return;
        if (gift.Type is not (1 or 2))
        {
            Log.Error($"[RateUsRewardView] Reward Type {gift.Type} Unsupported by View");
            return;
        }
        Switcher.SwitchState(gift.Type == 1 ? Gold : Rubies);
        Count.Text = $"{gift.Amount}";
    }
}
