namespace Pexa.Platform.Js;

/// <summary>The scripts of the configuration archive. A listed script in the folder "ab/TAG" takes the place of the common one.</summary>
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
