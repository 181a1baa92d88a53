/*
 * Shows token progress in two bars and sends newly earned tokens flying to the wallet. Tokens take
 * two routes to the claim model: one at a time when ClaimTokenAnimation fires, or together when a
 * caller uses FlyUnseenTokens. Both pass UpdateBarState as the callback.
 */
using Pexa.Meta.Models;

namespace Pexa.Meta.Presenters.Prestige;

/// <summary>Shows the progress towards the next prestige token.</summary>
public sealed class TokenWidgetControl : BaseControl<ITokenWidgetModel>
{
    ICurrencyAnimationClaimModel _claims = null!;

    public ProgressBarControl MainBar { get; set; } = null!;
    public ProgressBarControl GreenBar { get; set; } = null!;
    public LabelControl Claimed { get; set; } = null!;
    public TimerLabelControl Timer { get; set; } = null!;

    /// <summary>Point from which a new token flies into the wallet.</summary>
    public RectTransform Token { get; set; } = null!;

    [States(TokenWidgetModel.DEFAULT_STATE, TokenWidgetModel.MAX_STATE)]
    public StateSwitcher Switcher { get; set; } = null!;
    public PexaTooltipTrigger Tooltip { get; set; } = null!;

    public void SetDependency(ICurrencyAnimationClaimModel claims) => _claims = claims;

    public void FlyUnseenTokens()
    {
        // The order of the tests matters: a widget that isn't running never reaches
        // TakeUnseenTokens, so it takes nothing that it couldn't show. A result of 3 makes one
        // claim of 3, and 0 makes none.
        if (IsRunning && Model.TakeUnseenTokens() is > 0 and var tokens)
            _claims.Claim(CurrencyConstants.TOKENS, tokens, Token, Model.UpdateBarState);
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Kept in a local so that the callbacks below stay with the model of this binding, even if
        // Model changes later.
        var model = Model;
        modelBindings.Add(model.State.Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(model.TimeLabel.Subscribe(Timer.SetBinding));
        modelBindings.Add(
            model.BarModels.Subscribe(bars =>
            {
                MainBar.SetBindingAndSetActive(bars.Main);
                GreenBar.SetBindingAndSetActive(bars.Gain);
            })
        );
        modelBindings.Add(model.ClaimedLabel.Subscribe(Claimed.SetBinding));
        modelBindings.Add(
            model.ClaimTokenAnimation.Subscribe(_ =>
                _claims.Claim(CurrencyConstants.TOKENS, 1, Token, model.UpdateBarState)
            )
        );
        // Passed as a function, so the data is read when the tooltip asks for it.
        Tooltip.SetBinding(() => model.TooltipData);
    }
}
