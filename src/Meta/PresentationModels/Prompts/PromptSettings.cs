/*
 * Maps each kind of click to the sound event it plays, and decides on which input devices a bottom
 * panel hint counts as valid. VirtualPromptButtonFactory looks the sounds up, while the prompt
 * buttons only carry the hint.
 */
using Engine.Entities;
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.Prompts;

public enum ClickSoundType
{
    Common,
    SwitchTab,
    Hover,
}

public sealed record ButtonSoundsSettings(Hash128 EventReference, ClickSoundType ClickSoundType);

public sealed record ButtonSoundsConfig(ButtonSoundsSettings[] Sounds)
{
    Dictionary<ClickSoundType, Hash128>? _byType;

    /// <summary>
    /// The lookup is built from Sounds on the first call and then kept. That call throws if a type
    /// is listed twice, and a type that is not listed throws on each call.
    /// </summary>
    public Hash128 GetSound(ClickSoundType type) =>
        (_byType ??= Sounds.ToDictionary(sound => sound.ClickSoundType, sound => sound.EventReference))[type];
}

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
