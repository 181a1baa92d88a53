namespace Pexa.Platform.Js;

/// <summary>Reads the scripts of the configuration archive. If the player is in a test group, the scripts in the folder
/// "ab/TAG" replace the common ones.</summary>
public sealed class ZipArchiveScriptProvider(IConfigsProvider storage, string jsScriptRootPath, string? abTag)
    : IScriptProvider
{
    public string? GetScript(string scriptName) => storage.Data.UnzipToStr($"{jsScriptRootPath}/{scriptName}");

    public string? GetScriptsAsSingleString(IEnumerable<string> scriptNames) =>
        storage.Data.UnzipToCombinedString(
            jsScriptRootPath,
            string.IsNullOrWhiteSpace(abTag) ? "" : $"ab/{abTag}",
            scriptNames
        );
}
