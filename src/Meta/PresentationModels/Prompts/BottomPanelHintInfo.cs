using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.Prompts;

public enum ShowBottomPanelHintType
{
    None,
    OnlyKeyboard,
    OnlyGamepad,
    Always,
}

/// <summary>The hint that the bottom panel shows for a key, and for which devices it is shown.</summary>
public sealed record BottomPanelHintInfo(string HintAlias, ShowBottomPanelHintType ShowBottomPanelHint)
{
    public static BottomPanelHintInfo BottomPanelNavigationHint => new("navigate", ShowBottomPanelHintType.OnlyGamepad);

    public bool IsDeviceTypeValid(InputDeviceType deviceType) =>
        ShowBottomPanelHint switch
        {
            ShowBottomPanelHintType.Always => true,
            ShowBottomPanelHintType.OnlyGamepad => deviceType.IsGamepad(),
            ShowBottomPanelHintType.OnlyKeyboard => deviceType == InputDeviceType.KeyboardMouse,
            _ => false,
        };
}
