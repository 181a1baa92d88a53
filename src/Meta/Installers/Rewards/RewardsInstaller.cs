/*
 * Splits the reward services over four installers by the context that needs them. Model factories
 * belong to the session, the services of reward windows are bound in the menu as well as in a
 * match, and each of these two has its own navigators.
 */
namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session)]
public sealed class RewardModelsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<RewardModelFactory>();
        Container.Single<RoadmapNavigationButtonFactory>();
        Container.Single<TurnedMachine>().AsSelf();
    }
}

[InstallIn(Contexts.Meta | Contexts.Core)]
public sealed class RewardWindowsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<QuestModelFactory>();
        Container.Single<UpgradeWindowModelFactory>();
        Container.Single<RewardWindowServices>().AsSelf();
    }
}

[InstallIn(Contexts.Meta)]
public sealed class MenuRewardsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<RewardNavigator>();
        Container.Single<HeroLevelUpNavigator>();
        // Eager, so that it is created with the menu and doesn't wait until another service asks
        // for it.
        Container.Single<MetaPendingOrderService>().Eager();
    }
}

[InstallIn(Contexts.Core)]
public sealed class MatchRewardsInstaller : Installer
{
    public override void InstallBindings() => Container.Single<FightRewardNavigator>();
}
