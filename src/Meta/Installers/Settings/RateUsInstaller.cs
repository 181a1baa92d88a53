/*
 * Registers the rating popup and its helpers in the menu context, along with the console commands
 * that open it or set its state by hand. Both installers run in the last install step. The config
 * and the model come first, then the providers and services, then the four outcomes with the
 * selector that is bound after them. The dispatcher closes the list, so that what it sets off is
 * already registered.
 */
using Pexa.Meta.Cheats;

namespace Pexa.Meta.Installers;

/// <summary>Binds the rating window. The model is bound first, because it must be subscribed before the dispatcher
/// sends its first request.</summary>
[InstallIn(Contexts.Meta, InstallStep.Last)]
sealed class RateUsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Authored<RateUsAskLaterConfig>();
        Container.Single<RateUsPresentationModel>();
        Container.Single<RateUsEventsProvider>();
        Container.Single<RateUsStatusHolder>();
        Container.Single<RateUsConditionProvider>();
        Container.Single<TestStoreReview>();
        Container.Single<ShowRateUsNativeGooglePlay>();
        Container.Single<RateUsNetworkTypeProvider>().AsSelf();
        Container.Single<RateUsTypeProviderCheatDecorator>().AndSelf();
        Container.Single<RateUsPopups>().AsSelf();
        Container.Single<RateUsServices>().AsSelf();
        BindOutcome<RateUsOutcome.Regular>();
        BindOutcome<RateUsOutcome.RegularAndLeaveFeedback>();
        BindOutcome<RateUsOutcome.WithReward>();
        BindOutcome<RateUsOutcome.WithRewardAndLeaveFeedback>();
        Container.Single<RateUsOutcome.Selector>().AsSelf();
        Container.Single<RateUsGameTriggersDispatcher>();
    }

    /// <summary>
    /// The constraint makes the compiler reject a type that is not an outcome, which a direct call
    /// to the container would accept.
    /// </summary>
    void BindOutcome<T>()
        where T : RateUsOutcome => Container.Single<T>().AndSelf();
}

[InstallIn(Contexts.Meta, InstallStep.Last)]
sealed class RateUsConsoleInstaller : BaseConsoleDataInstaller
{
    public override void InstallBindings()
    {
        BindConsoleCommand<RateUsRequestPopup>();
        BindConsoleCommand<RateUsSetState>();
    }
}
