namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session)]
public sealed class ShopOperationsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<StartTimeOfCurrentDayProvider>().AndSelf();
        Container.Single<PromoOffersUpdateEventHandler>().AndSelf().Eager();
    }
}

/// <summary>Binds the refresh of the daily offers, which only runs while the menus are open.</summary>
[InstallIn(Contexts.Meta)]
public sealed class ShopRefreshInstaller : Installer
{
    public override void InstallBindings() => Container.Single<DailyShopRefreshService>();
}
