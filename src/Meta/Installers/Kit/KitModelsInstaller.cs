/*
 * Registers formatters, currency animation state, toast publishers and blocked keys once for the
 * session, and the model of the bottom panel once for each scene.
 */
using Pexa.Meta.Prompts;

namespace Pexa.Meta.Installers;

/// <summary>Binds models that several screens share and that don't need a player.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
public sealed class KitModelsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<TimeFormatters>().AsSelf();
        Container.Single<TimerLabelServerTimeProvider>().AndSelf();
        Container.Single<CurrencyAnimationClaimModel>();
        Container.Single<PendingCurrencyAnimation>();
        Container.Single<GlobalPendingCurrencyAnimations>();

        Container.Single<ToastShadowPublisher>().AsSelf();
        Container.Single<ToastLoginPublisher>().AsSelf();
        Container.Single<ToastPublishersAggregate>();
        Container.Single<BlockedKeys>();
    }
}

/// <summary>
/// Bound in the scene's container and not in the session's, so each scene gets a new model and no
/// state carries over.
/// </summary>
[InstallIn(Contexts.Scenes, InstallStep.Services)]
public sealed class SceneKitModelsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<BottomPanelWidgetPresentationModel>();
    }
}
