/*
 * Passes clicks on the fight button to its model, and shows the state and the key hint that the
 * model sends back. The control keeps no state: what a click means is decided in Model.Click.
 */
using Pexa.Platform;

namespace Pexa.Meta.Presenters.Lobby;

public sealed class FightButtonControl : BaseControl<IFightButtonPresentationModel>
{
    /// <summary>
    /// Minimum time between two clicks; without it a double click would start a search and end it again.
    /// </summary>
    static readonly TimeSpan ClickInterval = TimeSpan.FromSeconds(0.5);

    public Button Button { get; set; } = null!;
    public PromptButton Prompt { get; set; } = null!;

    [States(
        nameof(FightButtonState.Play),
        nameof(FightButtonState.Cancel),
        nameof(FightButtonState.Ready),
        nameof(FightButtonState.Unready)
    )]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Button.Clicked.SampleResponsive(ClickInterval).Subscribe(_ => Model.Click()));
        // The name of the enum value is the key of the visual state, so a new FightButtonState
        // also has to be added to the States list above.
        modelBindings.Add(Model.State.Subscribe(state => Switcher.SwitchState(state.ToString())));
        modelBindings.Add(
            Model.PromptButtonKey.Subscribe(prompt => Prompt.SetAliasAndRegisterButton(prompt.Key, prompt.Hint))
        );
    }
}
