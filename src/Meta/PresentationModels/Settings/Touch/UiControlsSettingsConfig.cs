using System.Globalization;
using Newtonsoft.Json;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The touch controls that the player can arrange. The values are stored, so their order must not change.
/// </summary>
public enum CoreUiControlType
{
    MoveJoystick,
    Attack,
    Jump,
    Slide,
    CustomizationWheel,
    DropWeapon,
}

/// <param name="Position">The distance from the corner of the screen to which the control is anchored.</param>
public sealed record UiControlTransform(Vector2 Position, float Scale)
{
    /// <summary>Writes position and scale as text, such as "12.5|-340|1.2".</summary>
    public static string Serialize(UiControlTransform transform) =>
        FormattableString.Invariant($"{transform.Position.X}|{transform.Position.Y}|{transform.Scale}");

    /// <summary>
    /// Parses such a text. Returns null for an empty text and, with an error in the log, for a damaged one.
    /// </summary>
    public static UiControlTransform? Deserialize(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return null;
        if (text.Split('|').Select(ToNumber).ToArray() is [{ } x, { } y, { } scale, ..])
            return new UiControlTransform(new Vector2(x, y), scale);
        Log.Error($"Can't parse UiElementParams: {text}");
        return null;
    }

    static float? ToNumber(string part) =>
        float.TryParse(part, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number) ? number : null;
}

public sealed record UiControlPreset<T>(CoreUiControlType ControlType, T Param);

/// <summary>A preset with a value for each control: its position and size, or its opacity.</summary>
public sealed record UiControlsTransformPresets<T>(UiControlPreset<T>[] Controls)
{
    [JsonIgnore]
    public IReadOnlyDictionary<CoreUiControlType, T> Settings =>
        field ??= Controls.ToDictionary(control => control.ControlType, control => control.Param);
}

/// <summary>
/// Configures the presets of the touch controls, and how held keys and sticks repeat in menus. The first and the last
/// preset of a list are the limits for the player's own layout.
/// </summary>
public sealed class UiControlsSettingsConfig
{
    public int DefaultTransformPresetIndex { get; set; }
    public int DefaultOpacityPresetIndex { get; set; }
    public UiControlsTransformPresets<UiControlTransform>[] TransformPresets { get; set; } = [];
    public UiControlsTransformPresets<float>[] OpacityPresets { get; set; } = [];

    // The timing of repeated input in menus, in seconds.
    public float InitClickRepeatDelay { get; set; }
    public float ClickRepeatInterval { get; set; }
    public float ChangeDirectionTimeout { get; set; }
}
