using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public enum JoystickMode
{
    /// <summary>The joystick appears where the finger touches the screen.</summary>
    Dynamic,
    Static,
}

public enum ButtonControlMode
{
    /// <summary>The player can turn the camera by dragging a held button.</summary>
    Dynamic,
    Static,
}

/// <summary>
/// Stores the settings of the touch controls. Layouts are identified by an index; the one after the last preset is the
/// player's own layout.
/// </summary>
public interface IMobileSettingsStorage : IResetSettings
{
    /// <summary>The position and size of every control in the selected layout.</summary>
    TransformTable GetUiFightTransforms { get; }

    OpacityTable GetUiFightElementsOpacity { get; }

    /// <param name="defaultIfNotExist">
    /// Whether an incomplete layout of the player is replaced by the default one. If not, it contains only the controls
    /// before the first one without a stored value.
    /// </param>
    TransformTable GetUiFightTransformsByIndex(int index, bool defaultIfNotExist);

    OpacityTable GetUiFightElementsOpacityByIndex(int index, bool defaultIfNotExist);
    int GetUiFightTransformElementsIndex();
    int GetUiFightOpacityElementsIndex();
    void SetUiFightElementsTransformIndex(int index);
    void SetUiFightElementsOpacityIndex(int index);
    void SetCustomUiFightElementTransform(TransformTable table);
    void SetCustomUiFightElementOpacity(OpacityTable table);
    float GetTouchSensitivity(float defaultValue);
    void SetThouchSensitivity(float scale);
    JoystickMode GetJoystickMode(JoystickMode defaultValue);
    void SetJoystickMode(JoystickMode mode);
    ButtonControlMode GetButtonControlMode(ButtonControlMode defaultValue);
    void SetButtonControlMode(ButtonControlMode mode);
    void Save();
}

/// <summary>
/// Reads and writes the settings. Stored sizes and opacities are limited to the range of the presets.
/// </summary>
public sealed class MobileSettingsVariableStorage(UiControlsSettingsConfig config, IKeyRoutingVariableStorage storage)
    : IMobileSettingsStorage
{
    const string TransformKey = "tsk",
        OpacityKey = "osk",
        TransformIndexKey = "tpi",
        OpacityIndexKey = "opi",
        SensitivityKey = "stsr",
        JoystickKey = "jmk",
        ButtonsKey = "bcmk";

    static readonly CoreUiControlType[] Controls = Enum.GetValues<CoreUiControlType>();

    public TransformTable GetUiFightTransforms =>
        GetUiFightTransformsByIndex(GetUiFightTransformElementsIndex(), defaultIfNotExist: true);

    public OpacityTable GetUiFightElementsOpacity =>
        GetUiFightElementsOpacityByIndex(GetUiFightOpacityElementsIndex(), defaultIfNotExist: true);

    public TransformTable GetUiFightTransformsByIndex(int index, bool defaultIfNotExist) =>
        TableOf(
            config.TransformPresets,
            index,
            defaultIfNotExist ? config.DefaultTransformPresetIndex : null,
            ReadTransform
        );

    public OpacityTable GetUiFightElementsOpacityByIndex(int index, bool defaultIfNotExist) =>
        TableOf(config.OpacityPresets, index, defaultIfNotExist ? config.DefaultOpacityPresetIndex : null, ReadOpacity);

    public int GetUiFightTransformElementsIndex() =>
        GetIndex(TransformIndexKey, config.DefaultTransformPresetIndex, config.TransformPresets.Length);

    public int GetUiFightOpacityElementsIndex() =>
        GetIndex(OpacityIndexKey, config.DefaultOpacityPresetIndex, config.OpacityPresets.Length);

    public void SetUiFightElementsTransformIndex(int index) => Store(TransformIndexKey, index);

    public void SetUiFightElementsOpacityIndex(int index) => Store(OpacityIndexKey, index);

    public void SetCustomUiFightElementTransform(TransformTable table)
    {
        foreach (var (control, transform) in table)
            StoreIfChanged(KeyOf(control, TransformKey), UiControlTransform.Serialize(transform));
    }

    public void SetCustomUiFightElementOpacity(OpacityTable table)
    {
        foreach (var (control, opacity) in table)
            StoreIfChanged(KeyOf(control, OpacityKey), opacity);
    }

    public float GetTouchSensitivity(float defaultValue) => storage.GetFloat(SensitivityKey, defaultValue);

    public void SetThouchSensitivity(float scale) => storage.SetValue(SensitivityKey, scale);

    public JoystickMode GetJoystickMode(JoystickMode defaultValue) =>
        (JoystickMode)GetIndex(JoystickKey, (int)defaultValue, last: 1);

    public void SetJoystickMode(JoystickMode mode) => storage.SetValue(JoystickKey, (int)mode);

    public ButtonControlMode GetButtonControlMode(ButtonControlMode defaultValue) =>
        (ButtonControlMode)GetIndex(ButtonsKey, (int)defaultValue, last: 1);

    public void SetButtonControlMode(ButtonControlMode mode) => storage.SetValue(ButtonsKey, (int)mode);

    public void Save() => storage.Save();

    /// <summary>Selects the default layout. The player's own layout is kept, and can be selected again.</summary>
    public void ResetSettings()
    {
        SetUiFightElementsTransformIndex(config.DefaultTransformPresetIndex);
        SetUiFightElementsOpacityIndex(config.DefaultOpacityPresetIndex);
    }

    static string KeyOf(CoreUiControlType control, string key) => $"{(int)control}{key}";

    static IReadOnlyDictionary<CoreUiControlType, T> TableOf<T>(
        UiControlsTransformPresets<T>[] presets,
        int index,
        int? fallbackIndex,
        Func<CoreUiControlType, UiControlPreset<T>?> read
    )
    {
        if (index < presets.Length)
            return presets[index].Settings;
        var custom = Controls
            .Select(read)
            .TakeWhile(stored => stored != null)
            .ToDictionary(stored => stored!.ControlType, stored => stored!.Param);
        return custom.Count < Controls.Length && fallbackIndex is { } fallbackPreset
            ? presets[fallbackPreset].Settings
            : custom;
    }

    int GetIndex(string key, int defaultValue, int last) => Math.Clamp(storage.GetInt(key, defaultValue), 0, last);

    /// <summary>
    /// Writes a value only if it has changed. Each write goes to the disk, and the editor passes all controls even if
    /// only one has changed.
    /// </summary>
    void StoreIfChanged(string key, object value)
    {
        if (!storage.TryGetValue(key, out var stored) || $"{stored}" != $"{value}")
            Store(key, value);
    }

    /// <summary>Layouts are saved at once, since the player may quit while the settings are open.</summary>
    void Store(string key, object value)
    {
        storage.SetValue(key, value);
        storage.Save();
    }

    UiControlPreset<UiControlTransform>? ReadTransform(CoreUiControlType control)
    {
        storage.TryGetValue(KeyOf(control, TransformKey), out var text);
        if (UiControlTransform.Deserialize(text?.ToString()) is not { } stored)
            return null;
        var smallest = config.TransformPresets[0].Settings[control].Scale;
        var largest = config.TransformPresets[^1].Settings[control].Scale;
        return new(control, stored with { Scale = Math.Clamp(stored.Scale, smallest, largest) });
    }

    UiControlPreset<float>? ReadOpacity(CoreUiControlType control)
    {
        var stored = storage.GetFloat(KeyOf(control, OpacityKey), float.NaN);
        if (float.IsNaN(stored))
            return null;
        var faintest = config.OpacityPresets[0].Settings[control];
        var fullest = config.OpacityPresets[^1].Settings[control];
        return new(control, Math.Clamp(stored, faintest, fullest));
    }
}
