/*
 * Keeps an on/off row as the integer 1 or 0, from which the flag and the state name are computed
 * at each read.
 */
namespace Pexa.Meta.PresentationModels;

public sealed class RegulatoryCheckboxElementPresentationModel(bool isOn, ILabelModel? nameLabel)
    : RegulatoryElementPresentationModel(isOn ? 1 : 0, nameLabel)
{
    public const string ACTIVE_STATE = "Active";
    public const string INACTIVE_STATE = "Inactive";

    public override PoolableComponentType Type => PoolableComponentType.RegulatoryCheckboxElement;
    public bool Value => ReactiveValue.Value == 1;
    public string State => Value ? ACTIVE_STATE : INACTIVE_STATE;

    /// <summary>
    /// Any value other than 0 becomes 0.
    /// </summary>
    public void SwitchValue() => SetValue(ReactiveValue.Value == 0 ? 1 : 0);
}
