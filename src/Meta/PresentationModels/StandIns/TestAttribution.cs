/*
 * Stands in for an attribution service: Start works out the conversion data from the settings and
 * raises it as JSON, and raises a second JSON string if the settings hold an opening link. Events
 * given to Send pass through a queue and reach the file sink only once a Start has succeeded, so
 * early events are kept in order. A start that is set to fail raises an error and leaves the queue
 * as it was.
 */
using System.Web;
using Newtonsoft.Json;
using Pexa.Meta.Platform.EventTracker;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Replaces the attribution service, which tells through which campaign a player came to the game. They came without
/// one, unless the settings name a campaign. The stand-in needs no key and sends no push messages.
/// </summary>
public sealed class TestAttribution(StandInSettings settings) : IAttribution
{
    const string InstalledFile = "installed";

    readonly FileEventSink _file = new("attribution");
    readonly ReactiveEvent<string> _conversionData = new();
    readonly ReactiveEvent<string> _appOpenAttribution = new();
    readonly ReactiveEvent<string> _errors = new();
    /// <summary>
    /// Holds the caller's dictionaries themselves, so a change made before the event is written
    /// shows up in the file.
    /// </summary>
    readonly Queue<(string Name, IReadOnlyDictionary<string, object> Parameters)> _waiting = [];
    bool _isStarted;

    public IObservable<string> ConversionData => _conversionData;
    public IObservable<string> AppOpenAttribution => _appOpenAttribution;
    public IObservable<string> Errors => _errors;
    public bool CollectsTcfData { get; private set; }

    public void EnableTcfDataCollection(bool isEnabled) => CollectsTcfData = isEnabled;

    public void Prepare(string devKey, string appId) { }

    public void SetUninstallToken(string token) { }

    public void SetUserId(string userId) => _file.Start(userId);

    public void Start(string userId)
    {
        if (settings.TrackersAreDown)
        {
            _errors.Raise("The stand-in for attribution is set to fail.");
            return;
        }
        _isStarted = true;
        _file.Start(userId);
        SendWaiting();
        // The marker must be read before the next line sets it, or no launch would count as the
        // first.
        var isFirstLaunch = !StandInFile.Read<bool>(InstalledFile);
        StandInFile.TryWrite(InstalledFile, true);
        _conversionData.Raise(JsonConvert.SerializeObject(Conversion(isFirstLaunch)));
        if (settings.OpeningLink != "")
            _appOpenAttribution.Raise(JsonConvert.SerializeObject(ValuesOf(settings.OpeningLink)));
    }

    Dictionary<string, object> Conversion(bool isFirstLaunch)
    {
        var data = new Dictionary<string, object>
        {
            ["af_status"] = AfConversionMessage.Organic,
            ["is_first_launch"] = isFirstLaunch,
        };
        if (settings.InstallCampaign == "")
            return data;

        data["af_status"] = "Non-organic";
        data[AfConversionMessage.MediaSourceKey] = "stand-in";
        data["campaign"] = settings.InstallCampaign;
        return data;
    }

    /// <summary>
    /// For example, "a=1&amp;b=2" gives a → "1" and b → "2". A repeated key appears once with its
    /// values joined by a comma, so ToDictionary meets no duplicates. OfType drops the null key
    /// that a part without "=" produces.
    /// </summary>
    static Dictionary<string, string?> ValuesOf(string query)
    {
        var values = HttpUtility.ParseQueryString(query);
        return values.AllKeys.OfType<string>().ToDictionary(key => key, key => values[key]);
    }

    public void Send(string name, IReadOnlyDictionary<string, object> parameters)
    {
        _waiting.Enqueue((name, parameters));
        SendWaiting();
    }

    void SendWaiting()
    {
        while (_isStarted && _waiting.TryDequeue(out var next))
            _file.Send(next.Name, next.Parameters);
    }
}
