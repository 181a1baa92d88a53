/*
 * Shows one dialog button and passes its clicks to the model. The model's enabled state is
 * followed live, for the colour and for letting clicks through; the ornaments, prompt and prompt
 * position are set once per binding. InvokeClick lets the row that owns the button press it from
 * code.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>A button in the row of a dialog. Its colour depends on its type.</summary>
public class PoolableButtonControl : PoolableBaseControl<IButtonPresentationModel>
{
    public enum ButtonColor
    {
        Yellow,
        White,
        Green,
        Grey,
        Gradient,
        Red,
    }

    public LabelControl? Title { get; set; }
    public Button Button { get; set; } = null!;

    [States(typeof(ButtonColor))]
    public StateSwitcher Switcher { get; set; } = null!;

    /// <summary>Ornament of a prestige button.</summary>
    public SceneObject? DotsLeft { get; set; }

    /// <summary>Ornament of a primary button.</summary>
    public SceneObject? DotsRight { get; set; }
    public PromptButton? Prompt { get; set; }

    [States(typeof(ButtonPosition))]
    public StateSwitcher? PromptSwitcher { get; set; }

    public void InvokeClick() => Button.Click();

    protected override void OnModelUpdate(IButtonPresentationModel model, CompositeDisposable modelBindings)
    {
        // IsEnabled is read at the moment of the click. Interactable isn't changed here, so this
        // filter is what keeps clicks on a grey button from the model.
        modelBindings.Add(Button.Clicked.Where(_ => model.IsEnabled.Value).Subscribe(_ => model.Click()));
        if (model.LabelModel != null && Title != null)
            modelBindings.Add(model.LabelModel.Subscribe(Title.SetBindingAndSetActive));
        modelBindings.Add(
            model.IsEnabled.Subscribe(isEnabled => Switcher.SwitchState(GetButtonColor(model.ButtonType, isEnabled)))
        );
        DotsLeft?.Active = model.ButtonType == ButtonType.Prestige;
        DotsRight?.Active = model.ButtonType == ButtonType.Primary;
        Prompt?.SetAliasAndRegisterButton(model.PromptButtonKey);
        PromptSwitcher?.SwitchState(model.ButtonPosition);
    }

    /// <summary>
    /// The first matching arm wins, so the disabled case must stay on top: a disabled Primary is
    /// Grey, an enabled one Yellow. Types without an arm, such as Secondary, become White.
    /// </summary>
    static ButtonColor GetButtonColor(ButtonType buttonType, bool isEnabled) =>
        buttonType switch
        {
            _ when !isEnabled => ButtonColor.Grey,
            ButtonType.Primary => ButtonColor.Yellow,
            ButtonType.Prestige => ButtonColor.Gradient,
            ButtonType.Red => ButtonColor.Red,
            _ => ButtonColor.White,
        };
}
