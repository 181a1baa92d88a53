/*
 * Sends a request to raise a hero's prestige and mirrors the accepted result in the local player
 * state. The handler first validates against that state, then sends the hero id with the cost, and
 * HandleResponse gives the reward, takes the price and stores the hero from the response. Cost and
 * reward are both looked up from the prestige level of the hero inside the command, so validation,
 * request and payment use one source.
 */
using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public static partial class PrestigeCommand
{
    /// <summary>Raises a hero's prestige level. The hero is read from the state that the player has seen, so that they
    /// pay the price they were shown.</summary>
    public sealed record LevelUpHeroPrestige(Hero Hero) : IQueuedCommand
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            IMediator mediator,
            PlayerState playerState
        ) : OnlineCommandHandler<LevelUpHeroPrestige, pexaDTO.LevelUpPrestigeHeroResponse>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.LEVEL_UP_PRESTIGE_HERO;

            protected override ValidationResult Validate(LevelUpHeroPrestige command)
            {
                if (playerState.State.GetHeroById(command.Hero.Id) == null)
                    return ValidationResult.Invalid($"There is no hero with id {command.Hero.Id}");
                if (!mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked()))
                    return ValidationResult.Invalid("Prestige feature is not available yet");
                return Require.That(
                    playerState.IsEnoughCurrency(Cost(command)),
                    "Not enough currencies to level up prestige"
                );
            }

            protected override IMessage GetRequestArgs(LevelUpHeroPrestige command) =>
                new pexaDTO.LevelUpPrestigeHeroRequest { HeroId = command.Hero.Id, Currencies = { Cost(command) } };

            protected override void HandleResponse(
                pexaDTO.LevelUpPrestigeHeroResponse response,
                LevelUpHeroPrestige command
            )
            {
                var hero = command.Hero;
                // Looked up before the state changes, with the level the hero has in the command.
                // A hero going from level 2 to 3 asks for the reward of level 2.
                var reward = mediator.Dispatch(new PrestigeQuery.GetPrestigeLevelUpReward(hero.PrestigeLevel, hero.Id));
                playerState.Change(player =>
                {
                    mediator.Dispatch(
                        new AccountCommand.GiveLoot(
                            player,
                            reward.Loot,
                            LootStorageType.None,
                            AssetsChangeReason.HeroLevelUpPrestigeLevel
                        )
                    );
                    // Takes the amount that Validate checked and GetRequestArgs sent, because all
                    // three go through Cost.
                    player.SpendCurrency(Cost(command));
                    player.UpdateHero(response.Hero);
                });

                // Queried after the state change, so that the lookup runs against the updated
                // hero. The new prestige level doubles as the shader id, the same one-to-one rule
                // as in GetShaderByPrestigeLevel.
                var unit = mediator.Dispatch(new HeroQuery.GetHeroUnitById(hero.Id));
                mediator.Dispatch(new HeroCommand.ApplyHeroStyle(unit, shaderId: response.Hero.PrestigeLevel));
            }

            IReadOnlyList<pexaDTO.Currency> Cost(LevelUpHeroPrestige command) =>
                mediator.Dispatch(new PrestigeQuery.GetPrestigeLvlUpCost(command.Hero.PrestigeLevel));
        }
    }
}
