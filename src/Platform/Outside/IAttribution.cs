namespace Pexa.Platform.Outside;

/// <summary>Finds out how a player came to the game. It passes on no event before it is started.</summary>
public interface IAttribution : IEventSink
{
    /// <summary>A JSON object, after each start.</summary>
    IObservable<string> ConversionData { get; }
    IObservable<string> Errors { get; }

    void Prepare(string devKey, string appId);
    void SetUserId(string userId);
    void SetUninstallToken(string token);
}
