namespace Pexa.Meta.Installers;

/// <summary>Rewards are shown in every scene.</summary>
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

/// <summary>The cards of the player's collection have badges, which only the menus know.</summary>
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
