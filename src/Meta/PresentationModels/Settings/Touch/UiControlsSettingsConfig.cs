using System.Globalization;
using Newtonsoft.Json;

namespace Pexa.Meta.PresentationModels;

/// <summary>The controls for fingers that the player may arrange. Their numbers are stored.</summary>
public enum CoreUiControlType
{
    MoveJoystick,
    Attack,
    Jump,
    Slide,
    CustomizationWheel,
    DropWeapon,
}

/// <param name="Position">From the corner of the screen that the control keeps to.</param>
public sealed record UiControlTransform(Vector2 Position, float Scale)
{
    /// <summary>Such as "12.5|-340|1.2".</summary>
    public static string Serialize(UiControlTransform transform) =>
        FormattableString.Invariant($"{transform.Position.X}|{transform.Position.Y}|{transform.Scale}");

    /// <summary>None for an empty text, and for a damaged one, which is reported.</summary>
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

/// <summary>A value for each control.</summary>
public sealed record UiControlsTransformPresets<T>(UiControlPreset<T>[] Controls)
{
    [JsonIgnore]
    public IReadOnlyDictionary<CoreUiControlType, T> Settings =>
        field ??= Controls.ToDictionary(control => control.ControlType, control => control.Param);
}

/// <summary>The ready-made layouts of the touch controls, and how held keys and sticks repeat in menus. The first and the last
/// preset of a list are the limits of what the player may choose.</summary>
public sealed class UiControlsSettingsConfig
{
    public int DefaultTransformPresetIndex { get; set; }
    public int DefaultOpacityPresetIndex { get; set; }
    public UiControlsTransformPresets<UiControlTransform>[] TransformPresets { get; set; } = [];
    public UiControlsTransformPresets<float>[] OpacityPresets { get; set; } = [];

    // Seconds.
    public float InitClickRepeatDelay { get; set; }
    public float ClickRepeatInterval { get; set; }
    public float ChangeDirectionTimeout { get; set; }
}
