namespace Pexa.Meta.PresentationModels;

public sealed class RegulatoryButtonElementPresentationModel(ILabelModel title, IButtonModel button)
    : RegulatoryElementPresentationModel(1, title)
{
    readonly ReactiveProperty<ILabelModel> _titleLabel = new(title);
    readonly ReactiveProperty<IButtonModel> _button = new(button);

    public override PoolableComponentType Type => PoolableComponentType.RegulatoryButtonElement;
    public IReadOnlyReactiveProperty<ILabelModel> TitleLabel => _titleLabel;
    public IObservable<IButtonModel> Button => _button;

    /// <summary>Fires when the current button is clicked, also after the button was replaced.</summary>
    public IObservable<Unit> Clicks => _button.Select(current => current.OnClick).Switch();

    /// <summary>Creates a button that the "continue" key presses while its row is selected.</summary>
    public static ButtonModel ButtonOf(string alias, ButtonState state) =>
        new(LabelModel.Alias(alias), UiKeyCommand.Continue, state);

    public void SetButton(IButtonModel newButton) => _button.Value = newButton;

    public void UpdateTitleLabel(ILabelModel label) => _titleLabel.Value = label;

    public void Click() => _button.Value.Click();
}
