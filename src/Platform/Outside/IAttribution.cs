namespace Pexa.Platform.Outside;

/// <summary>Finds out how a player came to the game. It passes on no event before it is started.</summary>
public interface IAttribution : IEventSink
{
    /// <summary>A JSON object, after each start.</summary>
    IObservable<string> ConversionData { get; }

    /// <summary>A JSON object, when a link has opened the game.</summary>
    IObservable<string> AppOpenAttribution { get; }
    IObservable<string> Errors { get; }

    void Prepare(string devKey, string appId);

    /// <summary>Before the start: lets it read what the player has answered in the consent form.</summary>
    void EnableTcfDataCollection(bool isEnabled);
    void SetUserId(string userId);
    void SetUninstallToken(string token);
}
