using System.Globalization;
using Engine.Hosting;
using Kestro.Networking;
using Kestro.Routines;
using Kestro.Utils;

namespace Pexa.Platform;

/// <summary>Keeps the player's settings here and on the server the same. Both copies are numbered, the higher one
/// counts: local changes are sent as what differs, the server's are taken over key by key. One request is under way at
/// a time; what changes meanwhile follows it.</summary>
/// <param name="requestType">The request that carries settings.</param>
/// <param name="delay">Seconds until a lost request is sent again.</param>
public abstract partial class UserServerSettings<T>(T requestType, float delay) : IDisposable
    where T : ServerRequest
{
    protected readonly Dictionary<string, object?> _localSettings = [];
    protected Dictionary<string, string>? _serverSettings;
    protected long _localStateId = -1,
        _serverStateId = -1;
    Routine? _retry;
    bool _underWay,
        _changedMeanwhile;

    protected abstract void SaveData();
    protected abstract object? GetDefaultValue(string key);

    /// <summary>Makes a new value take effect.</summary>
    protected abstract void ApplySetting(string key);

    /// <summary>Whether it follows the account; else it belongs to the device.</summary>
    protected abstract bool IsUserSettings(string key);

    /// <summary>These take effect all at once.</summary>
    protected abstract bool IsCustomControlSettings(string key);
    protected abstract INetworkRequestsSender<T> GetSender();
    protected abstract INetworkConnectionState GetConnectionState();

    protected virtual void OnSetSettingsRequestSuccess() { }

    /// <summary>The server's text as the kind of value that is here; nothing when there is none.</summary>
    protected virtual object? ConvertSetting(string key, string text) =>
        !_localSettings.TryGetValue(key, out var known)
            ? null
            : known switch
            {
                null or string => text,
                Enum member => Enum.Parse(member.GetType(), text),
                _ => Convert.ChangeType(text, known.GetType(), CultureInfo.InvariantCulture),
            };

    protected static string TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    protected static TEnum ToEnum<TEnum>(object value)
        where TEnum : struct, Enum => value is string name ? Enum.Parse<TEnum>(name) : (TEnum)value;

    public object? GetValueOrDefault(string key) =>
        _localSettings.TryGetValue(key, out var value) ? value : _localSettings[key] = GetDefaultValue(key);

    public void IncrementStateAndApplySetting(string key, object? value)
    {
        IncrementState();
        _localSettings[key] = value;
        ApplySetting(key);
    }

    /// <summary>A change behind a request that is under way is newer than what the server will have after
    /// that.</summary>
    public void IncrementState()
    {
        if (_serverSettings != null)
            _localStateId = _serverStateId + (_underWay ? 2 : 1);
    }

    /// <summary>The server's copy came.</summary>
    public void UpdateData(IReadOnlyDictionary<string, string> serverSettings, long stateId)
    {
        _serverSettings = new(serverSettings);
        _serverStateId = stateId;
        if (_serverStateId < _localStateId)
        {
            Log.Info($"[VariableStorage] _serverStateId < _localStateId {_serverStateId} {_localStateId}");
            SaveAndSyncData();
            return;
        }
        Log.Info($"[VariableStorage] _serverStateId >= _localStateId {_serverStateId} {_localStateId}");
        ConvertAndApplySettings(DiffFromServer());
        _localStateId = _serverStateId;
    }

    protected void ConvertAndApplySettings(Dictionary<string, string> diff) =>
        ApplySettings(
            diff.Select(entry => (entry.Key, Value: ConvertSetting(entry.Key, entry.Value)))
                .Where(entry => entry.Value != null)
                .ToDictionary(entry => entry.Key, entry => entry.Value)
        );

    /// <summary>All values are there before the first takes effect.</summary>
    protected void ApplySettings(Dictionary<string, object?> settings)
    {
        foreach (var (key, value) in settings)
            _localSettings[key] = value;
        var controlsApplied = false;
        foreach (var key in settings.Keys)
        {
            var isControls = IsCustomControlSettings(key);
            if (!isControls || !controlsApplied)
                ApplySetting(key);
            controlsApplied |= isControls;
        }
    }

    protected Dictionary<string, string> DiffFromLocal() =>
        Noted(
            nameof(DiffFromLocal),
            _localSettings
                .Select(entry => KeyValuePair.Create(entry.Key, TextOf(entry.Value)))
                .Where(entry => _serverSettings?.GetValueOrDefault(entry.Key) != entry.Value)
        );

    protected Dictionary<string, string> DiffFromServer() =>
        Noted(
            nameof(DiffFromServer),
            _serverSettings!.Where(entry => TextOf(GetValueOrDefault(entry.Key)) != entry.Value)
        );

    static Dictionary<string, string> Noted(string source, IEnumerable<KeyValuePair<string, string>> differing)
    {
        var diff = differing.ToDictionary();
        foreach (var (key, text) in diff)
            Log.Info($"[VariableStorage] {source} Uniq value {key} {text}");
        return diff;
    }

    public virtual void Dispose()
    {
        Routiner.Stop(_retry);
        GetConnectionState().OnNetworkEstablished -= OnNetworkEstablished;
        GC.SuppressFinalize(this);
    }
}
