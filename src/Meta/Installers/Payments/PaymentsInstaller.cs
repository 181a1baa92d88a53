/*
 * Chooses one of three sets of payment bindings while the session is installed. A beta gets two
 * dummies and nothing else. Otherwise the linker, store and analytics are bound, and BindManager
 * picks the payment manager by the UseWebhook flag of the plugin settings.
 */
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session)]
sealed class PaymentsInstaller(IAppSettings<PluginSettings> plugins) : Installer
{
    const string LinkerFileName = "linker.dat";

    public override void InstallBindings()
    {
        // This branch returns early, so a beta gets no InAppLinker, PaymentServices or
        // PaymentAnalytics from this installer.
        if (BetaHelper.IsBeta)
        {
            Log.Info("[PaymentSystem] BindBetaPayment");
            Container.Single<DummyWebhookBasedPaymentManager>();
            Container.Single<DummyInAppStore>().Eager();
            return;
        }
        Log.Info("[PaymentSystem] BindDefaultPayment");
        Container.Single<InAppLinker>().With(PexaPathsUtil.GameDataCombine(LinkerFileName)).Eager();
        Container.Single<PaymentServices>().AsSelf();
        BindManager(plugins.Settings.WebhookPaymentSettings);
        Container.Single<InAppStore>().Eager();
        Container.Single<PaymentAnalytics>();
    }

    void BindManager(WebhookPaymentSettings web)
    {
        Log.Info($"[PaymentSystem] Use webhook based payment system {web.UseWebhook}");
        // Either branch provides both a webhook manager and a PaymentManager. With the webhook,
        // one object is bound for both roles, and without it a dummy takes the webhook role.
        if (web.UseWebhook)
        {
            Container.Single<WebhookUMoneyPaymentSystem>().With(web.UMoneySettings);
            Container.Single<WebhookBasedPaymentManager>().And<PaymentManager>().Eager();
        }
        else
        {
            Container.Single<DummyWebhookBasedPaymentManager>();
            Container.Single<PaymentManager>().AndSelf().Eager();
        }
    }
}
