using Kestro.Libs.IO;

namespace Quorl;

/// <summary>Stores preferences unencrypted in a separate file, for values that are needed before the encryption key is
/// available.</summary>
public sealed class PlayerPrefsOriginal()
    : PlayerPrefsJSONBase(EnginePathsUtil.GameDataCombine(FileName), new PlainText())
{
    public const string FileName = "preferences.json";

    sealed class PlainText : ILocalPrefsIOController<string>
    {
        public string? Read(string fileName) => FilesUtil.ReadFileText(fileName);

        public void WriteFile(string fileName, string data) => FilesUtil.WriteFileText(fileName, data);
    }
}
