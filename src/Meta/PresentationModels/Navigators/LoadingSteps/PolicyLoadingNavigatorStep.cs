using Pexa.Meta.Platform;
using Pexa.Meta.Platform.Audio;

namespace Pexa.Meta.PresentationModels;

public interface IPolicyLoadingNavigatorStep : ILoadingNavigatorStep;

/// <summary>
/// Waits until the terms of use are accepted. It comes before the steps that send anything to a server.
/// </summary>
public sealed class PolicyLoadingNavigatorStep(
    IPrivacyPolicy policy,
    AudioReadyProvider audioReady,
    ITutorialStepAnalyticsLogMessenger? analytics = null
) : IPolicyLoadingNavigatorStep
{
    public IObservable<Unit> GetStep() =>
        Observable.Defer(() =>
        {
            if (!policy.IsAgree.Value)
            {
                // A new player stays on these pages for a while. Others wait for the volumes of their account.
                audioReady.Enable();
                policy.SetIAgree();
            }
            analytics?.SendLogs(TutorialStepLogName.TermsOfUse);
            return policy.IsAgree.Where(isAgreed => isAgreed).Take(1).AsSignal();
        });
}
