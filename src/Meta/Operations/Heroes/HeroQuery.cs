/*
 * Looks up heroes, whether they are unlocked, and their shards. The static list and the shard
 * price come from rule scripts, while the hero models and their unlocked flag come from the shared
 * IHeroUnitsCollection. GetHeroShards combines these queries with the player's state.
 */
using Pexa.Meta.Models.Hero;
using Pexa.Meta.State.Primitives;

namespace Pexa.Meta.Operations;

public static partial class HeroQuery
{
    public sealed record AllHeroes : IQuery<IReadOnlyDictionary<int, IHero>>
    {
        public sealed class Handler : JsQueryHandler<AllHeroes, IReadOnlyDictionary<int, IHero>>
        {
            protected override string GetJsFuncName => "getHeroesMinInfo";

            protected override IJsConverter<IReadOnlyDictionary<int, IHero>> GetConverter(JsConverters converters) =>
                converters.Heroes;
        }
    }

    /// <summary>
    /// The id has to be a key of CollectionMap. GiveLoot checks this with ContainsKey before it
    /// handles shards or cards of a hero.
    /// </summary>
    public sealed record GetHeroUnitById(int ID) : IQuery<IHeroUnitModel>
    {
        public sealed class Handler(IHeroUnitsCollection units) : QueryHandler<GetHeroUnitById, IHeroUnitModel>
        {
            public override IHeroUnitModel Handle(GetHeroUnitById request) => units.CollectionMap[request.ID];
        }
    }

    public sealed record IsHeroUnlocked(int HeroId) : IQuery<bool>
    {
        public sealed class Handler(IHeroUnitsCollection units) : QueryHandler<IsHeroUnlocked, bool>
        {
            /// <summary>
            /// Reads the flag of the shared model, not a Player object, so a hero who was only
            /// added to a clone doesn't count yet.
            /// </summary>
            public override bool Handle(IsHeroUnlocked request) => units.CollectionMap[request.HeroId].IsUnlocked.Value;
        }
    }

    public sealed record GetHeroShardsToUnlock(int HeroId) : IQuery<int>
    {
        public sealed class Handler : JsQueryHandler<GetHeroShardsToUnlock, int>
        {
            protected override string GetJsFuncName => "getHeroShardsToUnlock";

            protected override IJsConverter<int> GetConverter(JsConverters converters) => CommonJsConverters.Int;

            protected override object GetJsArgs(GetHeroShardsToUnlock request) => request.HeroId;
        }
    }

    /// <summary>Returns the number of shards that the player has of a hero. For an owned hero, it is the number that
    /// unlocks them.</summary>
    public sealed record GetHeroShards(int HeroId) : IQuery<int>
    {
        public sealed class Handler(IMediator mediator, IReadOnlyStateContainer<Player> state)
            : QueryHandler<GetHeroShards, int>
        {
            /// <summary>
            /// The unlocked case comes first because the stored count isn't used for an owned hero.
            /// If 50 shards unlock a hero, an owned one gives 50, a locked one with 12 gives 12,
            /// and one without an entry gives 0.
            /// </summary>
            public override int Handle(GetHeroShards request) =>
                mediator.Dispatch(new IsHeroUnlocked(request.HeroId))
                    ? mediator.Dispatch(new GetHeroShardsToUnlock(request.HeroId))
                    : state.State.GetHeroShardByID(request.HeroId)?.Count ?? 0;
        }
    }
}
