/*
 * Registers what the menus need to sell offers: the shop's factories and purchase model, the
 * popups that promote offers, and the shop screen itself. The first two groups belong to the whole
 * menu context, so they can be used without the shop being open, while the screen's module adds
 * just its own model.
 */
using Pexa.Meta.Presenters.Shop;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Meta)]
public sealed class ShopInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<AdditionalCurrencyDialogFactory>();
        Container.Single<ShopOfferPurchaseModel>();
        Container.Single<ShopOfferAdsFactory>();
        Container.Single<ShopOfferModelFactory>();
        Container.Single<RefreshAdvertisementCounterService>();
    }
}

[InstallIn(Contexts.Meta)]
public sealed class OfferPopupInstaller : Installer
{
    public override void InstallBindings()
    {
        // The mediator is eager because no screen asks for it; the triggers below are bound
        // separately, one for each occasion on which a popup may appear.
        Container.Single<OfferPopupMediator>().Eager();
        Container.Single<ShowedOffersPopupHolder>();
        Container.Single<OfferDialogDataHolder>();
        Container.Single<OfferPopupBlocker>();
        Container.Single<PromoPopupServices>().AsSelf();
        Container.Single<LoginPromoOfferPopupTrigger>();
        Container.Single<LobbyAfterBattlePopupTrigger>();
        Container.Single<HeroLvlUpPopupTrigger>();
        Container.Single<RoadmapLvlUpPopupTrigger>();
        Container.Single<RewardObtainPopupTrigger>();
    }
}

[InstallModule(ModuleName.Shop)]
sealed class StoreModuleInstaller : ModuleInstaller<StoreModulePresenter>
{
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<ShopModuleModel>();
    }
}
