namespace Pexa.Meta.Installers;

/// <summary>Binds the cards that show rewards. They are used in all scenes.</summary>
[InstallIn(Contexts.Session)]
public sealed class RewardCardsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<RewardPickupCardFactory>();
        Container.Single<RewardTauntCardFactory>();
        Container.Single<RewardEmojiCardFactory>();
        Container.Single<RewardCardModelFactory>();
    }
}

/// <summary>Binds the cards of the player's collection. They have badges, which only exist in the menus.</summary>
[InstallIn(Contexts.Meta)]
public sealed class CollectionCardsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<CustomizationHeroCardModelsFactory>();
        Container.Single<CustomizationPickupCardFactory>();
        Container.Single<WheelCustomizationCardFactory>();
    }
}
