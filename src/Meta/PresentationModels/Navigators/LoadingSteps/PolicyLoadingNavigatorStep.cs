using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

public interface IPolicyLoadingNavigatorStep : ILoadingNavigatorStep;

/// <summary>
/// Waits until the terms of use are accepted. It comes before the steps that send anything to a server.
/// </summary>
public sealed class PolicyLoadingNavigatorStep(
    IPrivacyPolicy policy,
    ITutorialStepAnalyticsLogMessenger? analytics = null
) : IPolicyLoadingNavigatorStep
{
    public IObservable<Unit> GetStep() =>
        Observable.Defer(() =>
        {
            if (!policy.IsAgree.Value)
                policy.SetIAgree();
            analytics?.SendLogs(TutorialStepLogName.TermsOfUse);
            return policy.IsAgree.Where(isAgreed => isAgreed).Take(1).AsSignal();
        });
}
