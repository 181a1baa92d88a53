namespace Pexa.Common.Audio.Settings;

/// <summary>A sound of the match in its authored form, with the parameters that it gets when it plays.</summary>
public sealed class SoundDefinitionSettings
{
    public int Index;
    public string Name = "";
    public bool SendSurfaceType;
    public bool SendSkinType;
    public bool SendPickupSkinType;

    /// <summary>Further parameters, which start at their default values.</summary>
    public FloatParameterDefinition[] FloatParameters = [];
}

public struct FloatParameterDefinition
{
    public string Name;
    public float DefaultValue;
    public int Index;
}
