using Engine.Hosting;
using JsTools;
using Newtonsoft.Json;

namespace Pexa.Editor.Preferences;

/// <summary>Developers' settings for runs from their development machine.</summary>
public sealed class EditorToolsData(EngineTag jsEngineName)
{
    public EngineTag JSEngineName = jsEngineName;
    public bool RefreshLocalConfigWhenRunInEditor = true;
    public bool SkipTutorial = true;
    public bool IsBeta;
    public bool SkipMeta = true;
    public bool UseAppLovinEditorAdvertising;

    public static string EditorToolsDataFilePath =>
        AppContext.BaseDirectory.TrimEnd('/', '\\') + "/../EditorTools.json";

    public void Save() =>
        SafeFile.Write(EditorToolsDataFilePath, JsonConvert.SerializeObject(this, Formatting.Indented));
}

/// <summary>Developers' settings of this run, loaded on first use. Changes must be saved to last.</summary>
public static class EditorToolsDataHolder
{
    public static EditorToolsData EditorToolsData { get; set; } =
        File.Exists(EditorToolsData.EditorToolsDataFilePath)
            ? JsonConvert.DeserializeObject<EditorToolsData>(File.ReadAllText(EditorToolsData.EditorToolsDataFilePath))
                ?? new(EngineTag.V8)
            : new(EngineTag.V8);
}
