namespace Pexa.Meta.PresentationModels;

/// <summary>The text aliases of common key hints.</summary>
public static class BottomPanelConsts
{
    public const string EXIT = "exit";
    public const string NAVIGATE = "navigate";
    public const string SELECT = "select";
    public const string KICK_MODE = "kick_button";
    public const string SCROLL = "scroll";
    public const string KICK_SELECTED = "kick_selected";
    public const string UNREADY = "unready";
    public const string CANCEL = "cancel";
    public const string RESET = "reset";
    public const string CHANGE_NAME = "change_nickname_hint";
    public const string ROTATE_ORTELL = "spin_ortell";
    public const string ROTATE_PICKUP = "spin_pickup";
    public const string COLLECT = "collect";
    public const string SCROLL_PICKUPS = "scroll_pickups";
    public const string ENTER_PROMO = "enter_promo";
}

/// <summary>
/// Configures on which side of the bottom panel the hint of a key stands, and in which order: lower priorities come
/// first.
/// </summary>
public sealed record BottomPanelConfig(
    HashSet<UiKeyCommand> LeftLocatedHints,
    Dictionary<UiKeyCommand, int> HintPriority
)
{
    public enum Anchor
    {
        Left,
        Right,
    }

    public Anchor GetKeyAnchor(string key) =>
        Enum.TryParse(key, out UiKeyCommand command) && LeftLocatedHints.Contains(command) ? Anchor.Left : Anchor.Right;

    public int GetPriority(string key) =>
        Enum.TryParse(key, out UiKeyCommand command) ? HintPriority.GetValueOrDefault(command) : 0;
}
