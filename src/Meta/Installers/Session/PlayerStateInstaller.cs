/*
 * Registers the player's state, the hero collection and the handlers that bring loot, battle
 * results and quest changes into the session. The event handlers and the state itself are eager,
 * while factories and storages wait for their first use. The hero collection has its own factory,
 * because it starts from the result of a query.
 */
using Kestro.Mediator;
using Kestro.QuibGF.State.Container;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.State;

namespace Pexa.Meta.Installers;

/// <summary>Binds the player's state, which is empty until the server sends the player, their heroes, and the handlers
/// of loot and match results.</summary>
[InstallIn(Contexts.Session, InstallStep.PlayerState)]
public sealed class PlayerStateInstaller : Installer
{
    public override void InstallBindings()
    {
        // A blank player is converted as the starting value, so services can read a player before
        // the server has answered.
        Container.Single<PlayerState>().AndSelf().With(PlayerConverter.Convert(new pexaDTO.Player())).Eager();
        Container.Single<HeroUnitModelFactory>();
        Container.Single<HeroUnitsCollection>().By<HeroUnitsCollectionFactory>();

        Container.Single<RegularlyReceivedOrdersCollection>();
        Container.Single<LootOrderHandler>();
        Container.Single<RewardDataFactory>();
        Container.Single<RewardInfoFactory>();
        Container.Single<LootStorage>();

        Container.Single<OrderAppearedEventHandler>().Eager();
        Container.Single<PlayerCatchUp>().AndSelf();
        Container.Single<BattleResultEventHandler>().AndSelf().Eager();
        Container.Single<QuestRefreshEventHandler>().AndSelf().Eager();
        Container.Single<TechAnalyticsSender>().AndSelf();
    }
}

/// <summary>
/// Create dispatches the AllHeroes query, so its handler has to be bound before the collection is
/// first resolved. The collection also gets the state container and the model factory.
/// </summary>
public sealed class HeroUnitsCollectionFactory(
    IMediator mediator,
    IReadOnlyStateContainer<Player> container,
    IHeroUnitModelFactory heroUnitModelFactory
) : IFactory<HeroUnitsCollection>
{
    public HeroUnitsCollection Create() =>
        new(container, mediator.Dispatch(new HeroQuery.AllHeroes()).Values, heroUnitModelFactory);
}
