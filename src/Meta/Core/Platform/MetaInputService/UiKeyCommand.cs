namespace Pexa.Meta.Platform.MetaInputService;

/// <summary>The keys of the menus. Each has the name of its action.</summary>
public enum UiKeyCommand
{
    Empty,
    Back,
    Continue,
    OptionalButton1,
    OptionalButton2,
    OptionalButton3,
    OptionalButton4,
    LeftSection,
    RightSection,
    ModuleUp,
    ModuleDown,
    Options,
    Confirm,
    Reset = 21,
    OptionalButton5 = 24,
    OptionalButton6,
    Info,
    NavUp,
    NavDown,
    NavLeft,
    NavRight,
    RightStickAxis,
    LeftStickAxis,
    ShowWheel,
    LeaveMatch,
    SpectateNext,
    DPadRight,
    DPadLeft,
    MouseHorizontalScroll = 40,
}

/// <summary>Keys of the match. The menus only show them.</summary>
public enum NonFunctionalUiKeyCommand
{
    Empty,
    Jump = 12,
    Sprint,
    Crouch,
    Slide,
    Walk,
    Leaderboard,
    DropPickUp,
    Switch,
    Tap,
    ShowWheel,
    OptionalButton5,
}

/// <summary>Prompts that have no action.</summary>
public enum DecorativeKey
{
    None,
    HorizontalScroll,
}

/// <summary>The groups of key bindings. They have the same names as in the bindings.</summary>
public enum UiControlScheme
{
    KeyboardMouse,
    Gamepad,
}

public static class UiKeyExtension
{
    public static bool IsEmptyKeyCommand(this string key) =>
        Enum.TryParse(key, ignoreCase: true, out UiKeyCommand command) && command == UiKeyCommand.Empty;
}
