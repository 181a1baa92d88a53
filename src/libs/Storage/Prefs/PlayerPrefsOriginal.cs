using Kestro.Libs.IO;

namespace Quorl;

/// <summary>Preferences in the clear, in a file of their own: for values that have to be read before there is a
/// key.</summary>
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
