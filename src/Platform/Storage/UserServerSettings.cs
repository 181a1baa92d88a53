using System.Globalization;
using Engine.Hosting;
using Kestro.Networking;
using Kestro.Routines;
using Kestro.Utils;

namespace Pexa.Platform;

/// <summary>Synchronises the player's settings between this device and the server. Both copies have a number, and the
/// copy with the higher one wins. Local changes are sent as a difference, and the server's values are applied key by
/// key. Only one request is sent at a time; later changes follow it.</summary>
/// <param name="requestType">Request type that sends settings.</param>
/// <param name="delay">Seconds until a lost request is sent again.</param>
public abstract partial class UserServerSettings<T>(T requestType, float delay) : IDisposable
    where T : ServerRequest
{
    protected readonly Dictionary<string, object?> _localSettings = [];
    protected Dictionary<string, string>? _serverSettings;
    protected long _localStateId = -1,
        _serverStateId = -1;

    /// <summary>The number of the last request. The server may have it even if no answer came.</summary>
    long _sentStateId = -1;

    Routine? _retry;
    bool _isSending,
        _changedMeanwhile;

    protected abstract void SaveData();
    protected abstract object? GetDefaultValue(string key);

    /// <summary>Applies a new value to the game.</summary>
    protected abstract void ApplySetting(string key);

    /// <summary>Whether the setting belongs to the account; otherwise it belongs to the device.</summary>
    protected abstract bool IsUserSettings(string key);

    /// <summary>Whether the setting is one of the custom controls, which are applied together.</summary>
    protected abstract bool IsCustomControlSettings(string key);
    protected abstract INetworkRequestsSender<T> GetSender();
    protected abstract INetworkConnectionState GetConnectionState();

    protected virtual void OnSetSettingsRequestSuccess() { }

    /// <summary>Converts the server's text to the type of the local value. Returns null if there is no local
    /// value.</summary>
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

    /// <summary>Makes the number of the local copy higher than any that the server can have.</summary>
    public void IncrementState()
    {
        if (_serverSettings != null)
            _localStateId = Math.Max(_serverStateId, _sentStateId) + 1;
    }

    /// <summary>Takes over the server's copy, or sends the local one if that is newer.</summary>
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

    /// <summary>Stores all values before it applies the first one.</summary>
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
        Logged(
            nameof(DiffFromLocal),
            _localSettings
                .Select(entry => KeyValuePair.Create(entry.Key, TextOf(entry.Value)))
                .Where(entry => _serverSettings?.GetValueOrDefault(entry.Key) != entry.Value)
        );

    protected Dictionary<string, string> DiffFromServer() =>
        Logged(
            nameof(DiffFromServer),
            _serverSettings!.Where(entry => TextOf(GetValueOrDefault(entry.Key)) != entry.Value)
        );

    static Dictionary<string, string> Logged(string source, IEnumerable<KeyValuePair<string, string>> differing)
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
