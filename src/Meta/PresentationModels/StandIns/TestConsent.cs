/*
 * Keeps the player's consent as a nullable bool in a file: null means not asked, and false is an
 * answer too. Update has to succeed before ShowForm asks anything, because only then does the
 * status become Required.
 */
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Replaces the consent service. It remembers a single yes or no.</summary>
public sealed class TestConsent(IDialogDataQueue dialogs, StandInSettings settings) : IConsent
{
    const string FileName = "consent";

    readonly ReactiveProperty<bool?> _answer = new(StandInFile.Read<bool?>(FileName));
    bool _isUpdated;

    public IObservable<bool> IsGiven => _answer.Select(answer => answer == true);

    /// <summary>
    /// A stored "no" also counts as Obtained, so the form does not come back until Reset clears the
    /// answer. After that the status is Required again if the last update succeeded.
    /// </summary>
    public ConsentStatus Status =>
        _answer.Value != null ? ConsentStatus.Obtained
        : _isUpdated ? ConsentStatus.Required
        : ConsentStatus.Unknown;

    public IObservable<string?> Update() =>
        Streams
            .NextFrame()
            .Do(_ => _isUpdated = !settings.ConsentIsDown)
            .Select(_ => _isUpdated ? null : "The stand-in is set to fail.");

    public IObservable<string?> ShowForm() =>
        Status == ConsentStatus.Required
            ? new TestConsentFormData().Ask(dialogs).Do(answer => Remember(answer)).Select(_ => (string?)null)
            : Observable.Return<string?>(null);

    public void Reset() => Remember(null);

    void Remember(bool? answer)
    {
        StandInFile.TryWrite(FileName, answer);
        _answer.Value = answer;
    }
}
