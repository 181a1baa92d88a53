namespace Pexa.Platform.Outside;

/// <summary>Service that finds out how players came to the game. It sends no events before it is started.</summary>
public interface IAttribution : IEventSink
{
    /// <summary>JSON object with the campaign data; reported after each start.</summary>
    IObservable<string> ConversionData { get; }

    /// <summary>JSON object with the data of a link that has opened the game.</summary>
    IObservable<string> AppOpenAttribution { get; }
    IObservable<string> Errors { get; }

    void Prepare(string devKey, string appId);

    /// <summary>Lets the service read the player's answers in the consent form. Call it before the start.</summary>
    void EnableTcfDataCollection(bool isEnabled);
    void SetUserId(string userId);
    void SetUninstallToken(string token);
}
