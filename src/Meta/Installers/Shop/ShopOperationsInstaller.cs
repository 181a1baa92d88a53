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

/// <summary>The shelves are kept current only while the menus are open.</summary>
[InstallIn(Contexts.Meta)]
public sealed class ShopRefreshInstaller : Installer
{
    public override void InstallBindings() => Container.Single<DailyShopRefreshService>();
}
