using Engine.Hosting;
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
        /// <summary>Returns nothing if the file can't be read now. The game can do without these values.</summary>
        public string? Read(string fileName)
        {
            try
            {
                return FilesUtil.ReadFileText(fileName);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                SafeFile.SetAside(fileName, error.Message);
                return null;
            }
        }

        public void WriteFile(string fileName, string data) => FilesUtil.WriteFileText(fileName, data);
    }
}
