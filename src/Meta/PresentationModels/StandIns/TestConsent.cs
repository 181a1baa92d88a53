using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Replaces the consent service. It remembers a single yes or no. The form is shown before the first advertisement,
/// when the question makes sense to a player, unless the start of the advertisements is configured to wait for the
/// answer.
/// </summary>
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

    /// <summary>Shows the form if an answer is still required. Fires once when there is one.</summary>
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
