/*
 * Registers consent, configuration, the ad provider and the logging of video ads for the session.
 * AdvertisingInitializer is the one eager binding, and the others wait until something asks for
 * them.
 */
using Pexa.Meta.Platform.Advertising;
using Pexa.Meta.Platform.Analytics;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session)]
sealed class AdvertisingInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<MockPrivacyPolicyModel>();
        Container.Single<AdConfigProvider>();
        Container.Single<GoogleMobileAdsConsent>();
        Container.Single<ATTManager>();
        Container.Single<AdvertisingInitializer>().Eager();
        Container.Single<AdvertisingServices>().AsSelf();
        Container.Single<SkipAdvertisingForPayerDecorator>();
        Container.Single<AppLovinSettingsProvider>();
        Container.Single<AppLovinRewardedVideoProvider>().AndSelf();
        Container.Single<AppLovinInitializer>();
        // OnlyFor hands this instance to the decorator alone, which keeps other services from
        // getting it directly and bypassing the decorator.
        Container.Single<AppLovinAdvertising>().OnlyFor<SkipAdvertisingForPayerDecorator>().Managed();
        Container.Single<VideoAdvertisingAnalyticsLogMessenger>();
        Container.Single<VideoAdvertisingAnalyticsLogger>().AndSelf();
    }
}
