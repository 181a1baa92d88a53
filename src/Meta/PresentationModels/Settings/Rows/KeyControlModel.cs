namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the key of an action. Each click is told as a change.</summary>
public sealed class KeyControlModel(string keySpritePath, ILabelModel nameLabel)
    : RegulatoryElementPresentationModel(0, nameLabel)
{
    public override PoolableComponentType Type => PoolableComponentType.SettingsKey;
    public string KeySpritePath => keySpritePath;

    public void Click() => SetValue(0, forceNotify: true);
}
