/*
 * Keeps the account's settings in the inherited _localSettings and mirrors them to an encrypted
 * file and the player's state. The constructor loads the file and then follows the state ids: each
 * one merges the state's settings through UpdateData and raises StorageUpdate. SetValue changes
 * the settings in memory and raises OnSetVariable, and Save passes them to the base class for
 * storing and syncing. The overrides at the end give that base class its sender, its connection
 * state and its rules for keys.
 */
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine.Hosting;
using Kestro.Encryption;
using Kestro.Json;
using Kestro.Libs.IO;
using Kestro.Networking;
using Kestro.Utils;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Linq;

namespace Pexa.Platform;

/// <summary>Settings that belong to the account. They are kept in an encrypted local file and on the server.</summary>
public sealed class PexaVariableStorage<TRequest>
    : UserServerSettings<TRequest>,
        IVariableStorage,
        IVariableStoragePurgeable
    where TRequest : ServerRequest
{
    const string STATE_ID = "StateId",
        DATA = "Data";
    const float RetryDelay = 2;

    /// <summary>
    /// Writes enums by name and leaves out references that would loop, instead of throwing.
    /// </summary>
    static readonly JsonSerializer _serializer = JsonSerializer.Create(
        new JsonSerializerSettings
        {
            Converters = { new StringEnumConverter() },
            ReferenceLoopHandling = ReferenceLoopHandling.Ignore,
        }
    );

    readonly IPlayerSettingsState _playerState;
    readonly INetworkConnectionState _networkConnectionState;
    readonly INetworkRequestsSender<TRequest> _sender;
    readonly IEncryptor _encryptor;
    readonly HashSet<string> _deviceDependentKeys = [];
    readonly Subject<Unit> _storageUpdate = new();
    readonly Subject<(string, object?)> _onSetVariable = new();
    readonly IDisposable _stateSubscription;
    /// <summary>
    /// Root of the file's JSON. It is kept after loading, so a save replaces the two known entries
    /// and preserves others.
    /// </summary>
    JObject _dataRoot = [];

    public PexaVariableStorage(
        TRequest setSettings,
        IPlayerSettingsState playerState,
        INetworkConnectionState connectionState,
        INetworkRequestsSender<TRequest> sender,
        IEncryptor encryptor
    )
        : base(setSettings, RetryDelay)
    {
        _playerState = playerState;
        _networkConnectionState = connectionState;
        _sender = sender;
        _encryptor = encryptor;
        // The file must be loaded before subscribing, because StateIds reports the current id at
        // once and would otherwise be overwritten by older data from the disc. The id -1 is
        // skipped, as no state has arrived yet.
        LoadDataFromDisc();
        _stateSubscription = playerState.StateIds.Where(id => id != -1).Subscribe(LoadDataFromState);
    }

    public static string FileName => PexaPathsUtil.GameDataCombine("User", "data", "variableStorage.json");

    public IObservable<Unit> StorageUpdate => _storageUpdate;
    public IObservable<(string Key, object? Value)> OnSetVariable => _onSetVariable;

    public void Save() => SaveAndSyncData();

    /// <summary>
    /// Gives the raw value. Unlike HasValue, it also finds a key whose value is null or empty, such
    /// as a deleted one.
    /// </summary>
    public bool TryGetValue(string key, out object? value) => _localSettings.TryGetValue(key, out value);

    public bool TryGetValueInt(string key, ref int value) =>
        TryConvert(key, "INT", ObjectTypeExtensions.AsInt, ref value);

    public bool TryGetValueFloat(string key, ref float value) =>
        TryConvert(key, "FLOAT", ObjectTypeExtensions.AsFloat, ref value);

    public bool TryGetValueBool(string key, ref bool value)
    {
        var number = 0;
        if (!TryGetValueInt(key, ref number))
            return false;
        // Bools are stored as 1 and 0. Any other number, such as 2, is read as false but still
        // counts as found.
        value = number == 1;
        return true;
    }

    bool TryConvert<T>(string key, string type, Func<object, T> convert, ref T value)
    {
        // A deleted key holds an empty text and ends here, so it isn't logged as a parse error.
        if (!HasValue(key))
            return false;
        var stored = _localSettings[key]!;
        try
        {
            value = convert(stored);
            return true;
        }
        catch (ArgumentException error)
        {
            Log.Error(
                $"Fail to parse {type} from VariableStorage. Exception {error.Message}. Key: {key}. Value: {stored.GetType().Name}"
            );
            return false;
        }
    }

    public void SetValue(string key, bool value) => SetValue(key, value ? 1 : 0);

    public void SetValue(string key, object? value)
    {
        // The setting changes before the event, so a subscriber that reads the key at once gets
        // the new value.
        IncrementStateAndApplySetting(key, value);
        Log.Info($"[VariableStorage] Set value {key} = {value}. Data = {_localSettings.ToDebugJson()}");
        _onSetVariable.OnNext((key, value));
    }

    public bool HasValue(string key) => _localSettings.TryGetValue(key, out var value) && value is not (null or "");

    /// <summary>Empties the value but keeps the key, so that the server learns of the deletion.</summary>
    public void DeleteKey(string key)
    {
        SetValue(key, "");
        Save();
    }

    void LoadDataFromDisc()
    {
        try
        {
            if (FilesUtil.ReadFileBytes(FileName) is { Length: > 0 } bytes)
            {
                _dataRoot = JsonHelper.ParseVerbatim(_encryptor.Decrypt(bytes));
                // A file without an id takes that of the player's state, which is -1 if none was
                // received.
                _localStateId = _dataRoot[STATE_ID]?.Value<long>() ?? _playerState.StateId;
                // The values have no declared type, so they return in JSON's types: an int that
                // was set comes back as a long, an enum as its name.
                foreach (var (key, value) in _dataRoot[DATA]?.ToObject<Dictionary<string, object?>>(_serializer) ?? [])
                    _localSettings[key] = value;
            }
            else
                _localStateId = _playerState.StateId;
        }
        catch (Exception error)
        {
            // The error can come after the root and the id were read, so everything is reset and
            // the settings start empty.
            SafeFile.SetAside(FileName, error.Message);
            _localSettings.Clear();
            _dataRoot = [];
            _localStateId = _playerState.StateId;
        }
        Log.Info(
            $"[VariableStorage] LoadDataFromDisc StateId = {_localStateId}. Data = {_localSettings.ToDebugJson()}"
        );
    }

    void LoadDataFromState(long stateId)
    {
        // Updated before the event, so that subscribers read the new values.
        UpdateData(_playerState.Settings, stateId);
        _storageUpdate.OnNext(Unit.Default);
        Log.Info(
            $"[VariableStorage] LoadDataFromState StateId = {_localStateId}. Data = {_localSettings.ToDebugJson()}"
        );
    }

    /// <summary>Writes all settings. If that fails, for example because the disk is full, they hold until the game
    /// quits, and the next change tries again.</summary>
    protected override void SaveData()
    {
        // Converted outside the try block: only file errors are caught below, and a value that
        // can't be serialized throws to the caller.
        _dataRoot[DATA] = JObject.FromObject(_localSettings, _serializer);
        _dataRoot[STATE_ID] = _localStateId;
        try
        {
            FilesUtil.WriteFileBytes(FileName, _encryptor.Encrypt(_dataRoot.ToString()));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Error, $"The settings can't be saved: {SaveSpace.ReasonOf(error)}");
        }
    }

    protected override object? GetDefaultValue(string key) => 0;

    /// <summary>
    /// Nothing is applied here; users of a setting read it themselves or follow the observables.
    /// </summary>
    protected override void ApplySetting(string key) { }

    protected override bool IsUserSettings(string key) => !_deviceDependentKeys.Contains(key);

    protected override bool IsCustomControlSettings(string key) => false;

    protected override INetworkRequestsSender<TRequest> GetSender() => _sender;

    protected override INetworkConnectionState GetConnectionState() => _networkConnectionState;

    /// <summary>
    /// Texts stay texts. The typed TryGet methods convert them on each read.
    /// </summary>
    protected override object? ConvertSetting(string key, string text) => text;

    /// <summary>
    /// Publish raises the number of the state, which StateIds reports, so this leads back into
    /// LoadDataFromState and raises StorageUpdate.
    /// </summary>
    protected override void OnSetSettingsRequestSuccess() => _playerState.Publish(_serverSettings!);

    public override void Dispose()
    {
        base.Dispose();
        // Ends the subscription before the subjects, because a state id that arrived later would
        // call OnNext on a disposed subject.
        _stateSubscription.Dispose();
        _storageUpdate.CompleteAndDispose();
        _onSetVariable.CompleteAndDispose();
    }
}
