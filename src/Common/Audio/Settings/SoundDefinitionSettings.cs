namespace Pexa.Common.Audio.Settings;

/// <summary>One sound of the match as it is authored, and which parameters it carries when it plays.</summary>
public sealed class SoundDefinitionSettings
{
    public int Index;
    public string Name = "";
    public bool SendSurfaceType;
    public bool SendSkinType;
    public bool SendPickupSkinType;

    /// <summary>Further parameters; each starts at its default.</summary>
    public FloatParameterDefinition[] FloatParameters = [];
}

public struct FloatParameterDefinition
{
    public string Name;
    public float DefaultValue;
    public int Index;
}
