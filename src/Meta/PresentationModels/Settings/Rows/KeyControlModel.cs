namespace Pexa.Meta.PresentationModels;

/// <summary>A row that shows the key of an action. Each click is reported as a change of the value.</summary>
public sealed class KeyControlModel(string keySpritePath, ILabelModel nameLabel)
    : RegulatoryElementPresentationModel(0, nameLabel)
{
    public override PoolableComponentType Type => PoolableComponentType.SettingsKey;
    public string KeySpritePath => keySpritePath;

    public void Click() => SetValue(0, forceNotify: true);
}
