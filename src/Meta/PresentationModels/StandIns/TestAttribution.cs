using Newtonsoft.Json;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Stands in for an attribution service, to which every player has come by himself. It needs no key and sends no push
/// messages.</summary>
public sealed class TestAttribution(StandInSettings settings) : IAttribution
{
    const string InstalledFile = "installed";

    readonly FileEventSink _file = new("attribution");
    readonly ReactiveEvent<string> _conversionData = new();
    readonly ReactiveEvent<string> _errors = new();
    readonly Queue<(string Name, IReadOnlyDictionary<string, object> Parameters)> _waiting = [];
    bool _isStarted;

    public IObservable<string> ConversionData => _conversionData;
    public IObservable<string> Errors => _errors;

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
        var isFirstLaunch = !StandInFile.Read<bool>(InstalledFile);
        StandInFile.Write(InstalledFile, true);
        _conversionData.Raise(
            JsonConvert.SerializeObject(new { af_status = "Organic", is_first_launch = isFirstLaunch })
        );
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
