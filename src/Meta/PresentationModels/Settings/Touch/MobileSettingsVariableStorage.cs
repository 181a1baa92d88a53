using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public enum JoystickMode
{
    /// <summary>The stick comes to the finger.</summary>
    Dynamic,
    Static,
}

public enum ButtonControlMode
{
    /// <summary>A held button can be dragged, which turns the camera.</summary>
    Dynamic,
    Static,
}

/// <summary>What is stored about the touch controls. The index after the last preset stands for the player's own layout.</summary>
public interface IMobileSettingsStorage : IResetSettings
{
    int TransformIndex { get; set; }
    int OpacityIndex { get; set; }
    JoystickMode JoystickMode { get; set; }
    ButtonControlMode ButtonControlMode { get; set; }

    /// <param name="defaultIfNotExist">Without it his own layout ends at the first control that has no value.</param>
    TransformTable GetUiFightTransformsByIndex(int index, bool defaultIfNotExist);

    OpacityTable GetUiFightElementsOpacityByIndex(int index, bool defaultIfNotExist);
    void SetCustomUiFightElementTransform(TransformTable table);
    void SetCustomUiFightElementOpacity(OpacityTable table);
    float GetTouchSensitivity(float defaultValue);
    void SetThouchSensitivity(float scale);
    void Save();
}

/// <summary>A stored size or opacity beyond the presets reads as the nearest within them.</summary>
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

    public int TransformIndex
    {
        get => GetIndex(TransformIndexKey, config.DefaultTransformPresetIndex, config.TransformPresets.Length);
        set => storage.SetValue(TransformIndexKey, value);
    }

    public int OpacityIndex
    {
        get => GetIndex(OpacityIndexKey, config.DefaultOpacityPresetIndex, config.OpacityPresets.Length);
        set => storage.SetValue(OpacityIndexKey, value);
    }

    public JoystickMode JoystickMode
    {
        get => (JoystickMode)GetIndex(JoystickKey, (int)JoystickMode.Static, last: 1);
        set => storage.SetValue(JoystickKey, (int)value);
    }

    public ButtonControlMode ButtonControlMode
    {
        get => (ButtonControlMode)GetIndex(ButtonsKey, (int)ButtonControlMode.Static, last: 1);
        set => storage.SetValue(ButtonsKey, (int)value);
    }

    public TransformTable GetUiFightTransformsByIndex(int index, bool defaultIfNotExist) =>
        TableOf(
            config.TransformPresets,
            index,
            defaultIfNotExist ? config.DefaultTransformPresetIndex : null,
            ReadTransform
        );

    public OpacityTable GetUiFightElementsOpacityByIndex(int index, bool defaultIfNotExist) =>
        TableOf(config.OpacityPresets, index, defaultIfNotExist ? config.DefaultOpacityPresetIndex : null, ReadOpacity);

    public void SetCustomUiFightElementTransform(TransformTable table)
    {
        foreach (var (control, transform) in table)
            Store(KeyOf(control, TransformKey), UiControlTransform.Serialize(transform));
    }

    public void SetCustomUiFightElementOpacity(OpacityTable table)
    {
        foreach (var (control, opacity) in table)
            Store(KeyOf(control, OpacityKey), opacity);
    }

    public float GetTouchSensitivity(float defaultValue) => storage.GetFloat(SensitivityKey, defaultValue);

    public void SetThouchSensitivity(float scale) => storage.SetValue(SensitivityKey, scale);

    public void Save() => storage.Save();

    /// <summary>His own layout stays, and can be chosen again.</summary>
    public void ResetSettings()
    {
        TransformIndex = config.DefaultTransformPresetIndex;
        OpacityIndex = config.DefaultOpacityPresetIndex;
    }

    static string KeyOf(CoreUiControlType control, string key) => $"{(int)control}{key}";

    static IReadOnlyDictionary<CoreUiControlType, T> TableOf<T>(
        UiControlsTransformPresets<T>[] presets,
        int index,
        int? fallback,
        Func<CoreUiControlType, UiControlPreset<T>?> read
    )
    {
        if (index < presets.Length)
            return presets[index].Settings;
        var custom = Controls
            .Select(read)
            .TakeWhile(stored => stored != null)
            .ToDictionary(stored => stored!.ControlType, stored => stored!.Param);
        return custom.Count < Controls.Length && fallback is { } preset ? presets[preset].Settings : custom;
    }

    int GetIndex(string key, int otherwise, int last) => Math.Clamp(storage.GetInt(key, otherwise), 0, last);

    /// <summary>Each write goes to the disk, and the editor hands in all controls for a change of one.</summary>
    void Store(string key, object value)
    {
        if (!storage.TryGetValue(key, out var stored) || $"{stored}" != $"{value}")
            storage.SetValue(key, value);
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
