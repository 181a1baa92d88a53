using Engine.Rendering;

namespace Pexa.Common.Team;

/// <summary>How a team looks.</summary>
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

/// <summary>The looks that teams choose from by number, and whether teammates are outlined: where they are seen, and
/// behind walls. One a world.</summary>
public struct TeamVisualPresets : IComponent
{
    public bool EnableVisibleOutline;
    public bool EnableUnvisibleOutline;
    public TeamVisualPresetPool Blob;
}
