/*
 * Plays the life of a rewarded advertisement without a network: Load and Show return at once, and
 * their results arrive through Events from the next frame on. Load sets the flag that IsReady
 * reports. Show clears it and lets Play open the dialog, whose answer EndOf turns into the closing
 * events. The settings decide whether loading or showing fails.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Replaces the advertising service with advertisements of our own, which earn nothing.</summary>
public sealed class TestAdMediation(IDialogDataQueue dialogs, StandInSettings settings)
    : IAdMediation,
        IAdDebuggers,
        IDisposable
{
    static readonly (int, string) SetToFail = (-1, "The stand-in is set to fail.");

    readonly ReactiveEvent<AdEvent> _events = new();
    /// <summary>
    /// A second Load before the next frame replaces the first, whose event is then not raised.
    /// </summary>
    readonly SerialDisposable _loading = new();
    readonly SerialDisposable _showing = new();
    bool _hasConsent;
    /// <summary>
    /// One flag serves all units: after a Load for one, IsReady is true for another too.
    /// </summary>
    bool _isLoaded;
    int _shown;
    AdInfo? _lastAd;

    public IObservable<AdEvent> Events => _events;
    public string? CountryCode { get; private set; }

    public void SetUserConsent(bool isGiven) => _hasConsent = isGiven;

    public IObservable<bool> Start(string key, string userId, IEnumerable<string> units) =>
        Streams.NextFrame().Do(_ => CountryCode = "ZZ").Select(_ => true);

    public bool IsReady(string unit) => _isLoaded;

    public void Load(string unit) =>
        _loading.Disposable = Streams
            .NextFrame()
            .Subscribe(_ =>
            {
                // The setting is read at each load, so a change counts from the next one on.
                _isLoaded = !settings.AdsFailToLoad;
                _events.Raise(
                    _isLoaded ? new(AdEventKind.Loaded, unit) : new(AdEventKind.LoadFailed, unit, Error: SetToFail)
                );
            });

    public void Show(string unit, string placement)
    {
        _isLoaded = false;
        var ad = new AdEvent(AdEventKind.Displayed, unit, new("Test", "Rewarded", placement, Revenue: 0));
        _lastAd = ad.Info;
        _showing.Disposable = Streams.NextFrame().SelectMany(_ => Play(ad)).Subscribe(_events.Raise);
    }

    public void ShowMediationDebugger() =>
        ShowMessage("Ad mediation", $"Started: {CountryCode != null}\nConsent: {_hasConsent}\nAd loaded: {_isLoaded}");

    public void ShowCreativeDebugger() =>
        ShowMessage("Ad creatives", $"Ads shown: {_shown}\nLast placement: {_lastAd?.Placement ?? "none"}");

    public void Dispose()
    {
        _loading.Dispose();
        _showing.Dispose();
    }

    /// <summary>
    /// A watched advertisement gives RevenuePaid, RewardReceived and Hidden, one closed early only
    /// RevenuePaid and Hidden. Hidden comes last in both cases.
    /// </summary>
    static IEnumerable<AdEvent> EndOf(AdEvent ad, bool isWatched)
    {
        yield return ad with
        {
            Kind = AdEventKind.RevenuePaid,
        };
        if (isWatched)
            yield return ad with
            {
                Kind = AdEventKind.RewardReceived,
                Reward = ("reward", 1),
            };
        yield return ad with
        {
            Kind = AdEventKind.Hidden,
        };
    }

    void ShowMessage(string title, string facts) =>
        dialogs.Enqueue(
            new MessagePopupData(
                LabelModel.Literal(title),
                LabelModel.Literal($"This is a stand-in for the ad service.\n{facts}"),
                new PoolableButtonsPresentationModel(ButtonPresentationModel.OkButton)
            )
        );

    IObservable<AdEvent> Play(AdEvent ad)
    {
        if (settings.AdsFailToShow)
            return Observable.Return(ad with { Kind = AdEventKind.DisplayFailed, Error = SetToFail });
        // The first advertisement gets number 0, and one that fails to show uses up no number.
        // Concat below opens the dialog only after Displayed has been passed on.
        var card = new TestAdData(_shown++, _hasConsent);
        return Observable.Return(ad).Concat(card.Ask(dialogs).SelectMany(isWatched => EndOf(ad, isWatched)));
    }
}
