using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Stands in for a consent service: one yes or no, remembered. Unless the start of ads waits for the answer, its form
/// is held back until the first ad, when the question makes sense to a player.</summary>
public sealed class TestConsent(
    IDialogDataQueue dialogs,
    IAppSettings<AdsConsentSettings> consent,
    StandInSettings settings
) : IConsent
{
    const string FileName = "consent";

    readonly ReactiveProperty<bool?> _answer = new(StandInFile.Read<bool?>(FileName));
    bool _isUpdated;

    public IObservable<bool> IsGiven => _answer.Select(answer => answer == true);

    public ConsentStatus Status =>
        _answer.Value != null ? ConsentStatus.Obtained
        : _isUpdated ? ConsentStatus.Required
        : ConsentStatus.Unknown;

    public IObservable<string?> Update() =>
        Streams
            .NextFrame()
            .Do(_ => _isUpdated = !settings.ConsentIsDown)
            .Select(_ => _isUpdated ? null : "The stand-in is set to fail.");

    public IObservable<string?> ShowForm()
    {
        var answered = consent.Settings.UseGoogleAdGDPR
            ? AskIfRequired()
            : _answer.Where(answer => answer != null).Take(1).Select(_ => Unit.Default);
        return answered.Select(_ => (string?)null);
    }

    public void Reset() => Remember(null);

    /// <summary>Tells once, when there is nothing more to ask.</summary>
    public IObservable<Unit> AskIfRequired() =>
        Status == ConsentStatus.Required
            ? new TestConsentFormData().Ask(dialogs).Do(answer => Remember(answer)).Select(_ => Unit.Default)
            : Observable.Return(Unit.Default);

    void Remember(bool? answer)
    {
        StandInFile.Write(FileName, answer);
        _answer.Value = answer;
    }
}
