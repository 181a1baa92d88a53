/*
 * Raises a hero by one level through the server. Validate refuses locked heroes and those at the
 * maximum level, GetRequestArgs looks up the price and sends it, and HandleResponse gives the
 * loot, takes the price and stores the updated hero. Afterwards a separate ApplyHeroStyle command
 * puts on the next skin grade.
 */
using Pexa.Meta.Models;

namespace Pexa.Meta.Operations;

public static partial class HeroCommand
{
    /// <summary>Raises a hero's level. The caller has to check that the player has enough cards and currencies, and to
    /// pass the reward from <see cref="HeroQuery.GetHeroLevelUpReward"/>.</summary>
    public sealed record LevelUpHero(IReadOnlyHeroUnitModel Hero, pexaDTO.Loot Loot) : IQueuedCommand
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            IMediator mediator,
            PlayerState playerState
        ) : OnlineCommandHandler<LevelUpHero, pexaDTO.LevelUpHeroResponse>(executor, errorHandler)
        {
            /// <summary>
            /// Carries the price from GetRequestArgs to HandleResponse, so the amount spent is the
            /// amount sent. This needs both to run in that order for the same command, with no
            /// other command between them on this handler.
            /// </summary>
            IReadOnlyList<pexaDTO.Currency> _price = [];

            protected override MSP.Request Request => MSP.Request.LEVEL_UP_HERO;

            protected override ValidationResult Validate(LevelUpHero command)
            {
                var hero = command.Hero;
                if (!hero.IsUnlocked.Value)
                    return ValidationResult.Invalid($"Hero with ID: {hero.HeroId} is locked!");
                return Require.That(
                    !hero.IsMaxLevel,
                    $"Hero with ID: {hero.HeroId} and level {hero.Level} already max level!"
                );
            }

            protected override IMessage GetRequestArgs(LevelUpHero command)
            {
                var hero = command.Hero;
                // The price is looked up by the level the hero has now, not the one it will reach.
                // For a hero at level 4 the settings of level 4 apply and NewLevel is 5.
                _price = HeroQuery.LevelUpSettings(mediator, hero.HeroId, hero.Level).Price;
                return new pexaDTO.LevelUpHeroRequest
                {
                    HeroId = hero.HeroId,
                    NewLevel = hero.Level + 1,
                    Currencies = { _price },
                };
            }

            protected override void HandleResponse(pexaDTO.LevelUpHeroResponse response, LevelUpHero command)
            {
                // Loot, price and hero are changed in one Change call. The loot is the one passed
                // in the command, while the hero comes from the response.
                playerState.Change(player =>
                {
                    mediator.Dispatch(
                        new AccountCommand.GiveLoot(
                            player,
                            command.Loot,
                            LootStorageType.None,
                            AssetsChangeReason.HeroLevelUp
                        )
                    );
                    player.SpendCurrency(_price);
                    player.UpdateHero(response.Hero);
                });

                // The answer still contains the old skin, so the next one is put on here.
                var style = mediator.Dispatch(new HeroQuery.GetHeroCustomizationSettings(command.Hero.HeroId));
                // Only the grade is given, so ApplyHeroStyle keeps the current colours and shader.
                // Grade 2 in the settings becomes 3.
                mediator.Dispatch(new ApplyHeroStyle(command.Hero, skinGradeId: style.SkinGradeId + 1));
            }
        }
    }
}
