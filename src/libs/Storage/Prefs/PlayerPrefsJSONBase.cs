using System.Globalization;
using Engine.Hosting;
using Kestro.Json;
using Kestro.Libs.IO;
using Newtonsoft.Json.Linq;

namespace Quorl;

/// <summary>Reads and writes the file of a store.</summary>
public interface ILocalPrefsIOController<TData>
{
    /// <summary>Reads the file; null if it doesn't exist. Throws if it can't be read now, or is damaged.</summary>
    TData? Read(string fileName);
    void WriteFile(string fileName, TData data);
}

/// <summary>Stores preferences in a JSON file that is read once and kept in memory. All values are stored as texts. A
/// damaged file is renamed, and the store starts empty. One that can't be read now stays, and the store can't be
/// opened.</summary>
public class PlayerPrefsJSONBase : PlayerPrefsBase
{
    readonly string _fileName;
    readonly ILocalPrefsIOController<string> _fileIoController;
    JObject _localData = [];

    public PlayerPrefsJSONBase(string fileName, ILocalPrefsIOController<string> fileIoController)
    {
        _fileName = fileName;
        _fileIoController = fileIoController;
        try
        {
            if (fileIoController.Read(fileName) is { Length: > 0 } text)
                _localData = SealedJson.Read(text);
        }
        catch (Exception error) when (error is not (IOException or UnauthorizedAccessException))
        {
            SafeFile.SetAside(fileName, error.Message);
        }
    }

    public override float GetFloat(string key, float defaultValue = 0) =>
        JsonUtils.GetFloat(_localData, key, defaultValue);

    public override int GetInt(string key, int defaultValue = 0) => JsonUtils.GetInt(_localData, key, defaultValue);

    public override string? GetString(string key, string? defaultValue = null) =>
        JsonUtils.GetText(_localData, key, defaultValue);

    public override bool HasKey(string key) => _localData.ContainsKey(key);

    public override void SetFloat(string key, float value, bool saveNow = false) =>
        SetString(key, value.ToString(CultureInfo.InvariantCulture), saveNow);

    public override void SetInt(string key, int value, bool saveNow = false) =>
        SetString(key, value.ToString(CultureInfo.InvariantCulture), saveNow);

    public override void SetString(string key, string? value, bool saveNow = false)
    {
        _localData[key] = value;
        if (saveNow)
            Save();
    }

    public override void DeleteKey(string key)
    {
        _localData.Remove(key);
        Save();
    }

    public override void DeleteAll()
    {
        _localData = [];
        Save();
    }

    public override void Save() => _fileIoController.WriteFile(_fileName, SealedJson.Write(_localData));
}

public class PlayerPrefsJSON(ILocalPrefsIOController<string> fileIoController)
    : PlayerPrefsJSONBase(EnginePathsUtil.GameDataCombine(PLAYERPREFS_FILE_NAME), fileIoController)
{
    public const string PLAYERPREFS_FILE_NAME = "playerPrefsStore.dat";
}
