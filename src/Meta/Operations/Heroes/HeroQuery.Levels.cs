/*
 * Answers questions about raising a hero by one level: what it gives, what it costs and whether
 * the player has enough cards. Rule scripts decide the reward and the cost from the hero's id and
 * current level, which are passed as LevelUpArgs. The card check runs in C# on top of the cost
 * query. Code that can't go on without a cost calls LevelUpSettings, which turns the null answer
 * into an exception.
 */
using Pexa.Meta.Models.Hero;
using Pexa.Meta.State.Primitives;

namespace Pexa.Meta.Operations;

public static partial class HeroQuery
{
    /// <summary>Returns the reward for raising the hero from the current level to the next.</summary>
    public sealed record GetHeroLevelUpReward(IReadOnlyHeroUnitModel Hero) : IQuery<pexaDTO.Loot>
    {
        public sealed class Handler : JsQueryHandler<GetHeroLevelUpReward, pexaDTO.Loot>
        {
            protected override string GetJsFuncName => "getHeroLevelUpReward";

            protected override IJsConverter<pexaDTO.Loot> GetConverter(JsConverters converters) => converters.Loot;

            protected override object GetJsArgs(GetHeroLevelUpReward request) =>
                new LevelUpArgs(request.Hero.HeroId, request.Hero.Level);
        }
    }

    /// <summary>Returns the cost of raising the hero from this level to the next; null at the last level.</summary>
    public sealed record GetHeroLevelUpSettings(int HeroId, int HeroLevel) : IQuery<HeroLevelUpSettings?>
    {
        /// <summary>
        /// Copies the id and level out of the hero, so a query that is kept doesn't follow later
        /// changes of the hero.
        /// </summary>
        public GetHeroLevelUpSettings(IReadOnlyHeroUnitModel hero)
            : this(hero.HeroId, hero.Level) { }

        public sealed class Handler : JsQueryHandler<GetHeroLevelUpSettings, HeroLevelUpSettings?>
        {
            protected override string GetJsFuncName => "getHeroLevelUpSettings";

            protected override IJsConverter<HeroLevelUpSettings?> GetConverter(JsConverters converters) =>
                converters.HeroLevelUpSettings;

            protected override object GetJsArgs(GetHeroLevelUpSettings request) =>
                new LevelUpArgs(request.HeroId, request.HeroLevel);
        }
    }

    public sealed record IsEnoughCardsToUpgradeHero(IHero Hero, int Level, int Cards) : IQuery<bool>
    {
        public IsEnoughCardsToUpgradeHero(IReadOnlyHeroUnitModel hero)
            : this(hero.StaticHeroModel, hero.Level, hero.Cards) { }

        public sealed class Handler(IMediator mediator) : QueryHandler<IsEnoughCardsToUpgradeHero, bool>
        {
            public override bool Handle(IsEnoughCardsToUpgradeHero request)
            {
                // This has to come before the cost is read: the last level has no cost, and
                // LevelUpSettings would throw.
                if (request.Level == request.Hero.MaxLevel)
                {
                    Log.Error("Hero already max level!");
                    return false;
                }
                // The exact number is enough: if 20 cards are needed, 20 gives true and 19 gives
                // false.
                return request.Cards >= LevelUpSettings(mediator, request.Hero.Id, request.Level).CardsToLevelUp;
            }
        }
    }

    /// <summary>
    /// Call it only for a level that has a next one, because a null answer ends in
    /// InvalidOperationException.
    /// </summary>
    internal static HeroLevelUpSettings LevelUpSettings(IMediator mediator, int heroId, int level) =>
        mediator.Dispatch(new GetHeroLevelUpSettings(heroId, level))
        ?? throw new InvalidOperationException(
            $"getHeroLevelUpSettings has no answer for hero {heroId} at level {level}."
        );
}

[JsArgument]
public readonly record struct LevelUpArgs(int HeroId, int Level);
