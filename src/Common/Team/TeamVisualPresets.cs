using Engine.Rendering;

namespace Pexa.Common.Team;

/// <summary>The colours and the name of a team.</summary>
public struct TeamVisualPreset
{
    public Color TeamColor;
    public Color TeamLeaderboardColor;
    public Color TeamOutlineColor;
    public Name TeamNameAlias;
}

public sealed class TeamVisualPresetPool(TeamVisualPreset[] presets)
{
    public readonly TeamVisualPreset[] Presets = presets;
}

/// <summary>Singleton with the presets for teams, and whether teammates are outlined: where they are visible, and
/// behind walls.</summary>
public struct TeamVisualPresets : IComponent
{
    public bool EnableVisibleOutline;
    public bool EnableUnvisibleOutline;
    public TeamVisualPresetPool Blob;
}
