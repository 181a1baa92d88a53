namespace Pexa.Meta.Platform.Analytics;

/// <summary>Decides which analytics events are stored, by the log level that the server has set for the player. Until
/// the level is known, all events are.</summary>
public sealed class EventThinner(
    IReadOnlyDictionary<string, int> eventTypes,
    IReadOnlyDictionary<int, LogLevelPrototype> logLevels,
    PexaNetworkChainObserver chain
) : IInitializable, IDisposable
{
    IDisposable? _players;
    int? _level;

    public void Initialize() => _players = chain.PlayerReceived.Subscribe(SetLevel);

    public bool CanBeLogged(string etype)
    {
        if (_level == null)
            return true;
        if (_level < 1)
            return false;
        if (eventTypes.TryGetValue(etype, out var type))
            return logLevels.Values.Any(level => level.Id == _level && level.Events.Contains(type));
        Log.Error($"Etype that was passed is not in AnalyticsEventType: {etype}");
        return false;
    }

    public void Dispose() => _players?.Dispose();

    void SetLevel(pexaDTO.ExtendedPlayer player)
    {
        if (player.PrimaryPlayer?.LogData is not { } data)
            return;
        _level = data.AnalyticsLogLevel;
        Log.Info($"[EventThinner] Player log level = {_level}");
    }
}
