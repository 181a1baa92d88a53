/*
 * Changes heroes, their shards and the prestige progress of the player. Experience and shards use
 * the same server request, CHEAT_HERO, fill different fields of it, and share ApplyHero for the
 * answer. The prestige level of a hero relies on PlayerCheatHandler and defines only its request.
 * The two commands for the prestige bar get a PlayerProgress back but take over different amounts
 * of it.
 */
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.State.Primitives;

namespace Pexa.Meta.Operations;

public static partial class CheatCommand
{
    public sealed record AddHeroExperience(pexaDTO.Hero Hero, int Count) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<AddHeroExperience, pexaDTO.CheatHero>(executor, errorHandler, state, MSP.Request.CHEAT_HERO)
        {
            protected override IMessage GetRequestArgs(AddHeroExperience command)
            {
                // Clone makes a deep copy. Without it, the next line would change the caller's own
                // hero object before the server has answered, and the change would stay even if
                // the request failed.
                var hero = command.Hero.Clone();
                // The request holds the new total, not the increase: a hero with 10 cards and a
                // Count of 5 is sent with 15. The total therefore depends on how current the hero
                // in the command is.
                hero.Cards += command.Count;
                return new pexaDTO.CheatHero { Hero = hero };
            }

            protected override void Apply(Player player, pexaDTO.CheatHero response, AddHeroExperience command) =>
                ApplyHero(player, response);
        }
    }

    public sealed record AddHeroShards(IHero Hero, int Count) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<AddHeroShards, pexaDTO.CheatHero>(executor, errorHandler, state, MSP.Request.CHEAT_HERO)
        {
            /// <summary>
            /// Fills only Shard and leaves Hero null. Count is sent as it was given, with no sum
            /// built here, unlike the cards in AddHeroExperience.
            /// </summary>
            protected override IMessage GetRequestArgs(AddHeroShards command) =>
                new pexaDTO.CheatHero
                {
                    Shard = new() { HeroId = command.Hero.Id, Count = command.Count },
                };

            protected override void Apply(Player player, pexaDTO.CheatHero response, AddHeroShards command) =>
                ApplyHero(player, response);
        }
    }

    /// <summary>Takes over what the answer holds: the hero, their shards, or both.</summary>
    static void ApplyHero(Player player, pexaDTO.CheatHero response)
    {
        // A protobuf message field that the answer doesn't contain is null. Each part is checked
        // on its own, so an answer with only shards leaves the hero untouched, and an answer with
        // neither changes nothing.
        if (response.Hero != null)
            player.AddOrUpdateHero(response.Hero);
        if (response.Shard != null)
            player.AddOrUpdateHeroShard(response.Shard);
    }

    public sealed record CheatSetHeroPrestigeLevel(int HeroId, int PrestigeLevel) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : PlayerCheatHandler<CheatSetHeroPrestigeLevel>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_HERO_PRESTIGE_LEVEL
            )
        {
            /// <summary>
            /// Sends the level itself, not a difference, and doesn't check its range.
            /// </summary>
            protected override IMessage GetRequestArgs(CheatSetHeroPrestigeLevel command) =>
                new pexaDTO.CheatHeroPrestigeLevel { HeroId = command.HeroId, PrestigeLevel = command.PrestigeLevel };
        }
    }

    public sealed record CheatSetPrestigeBar(int Value) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<CheatSetPrestigeBar, pexaDTO.PlayerProgress>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_SET_PRESTIGE_BAR
            )
        {
            protected override IMessage GetRequestArgs(CheatSetPrestigeBar command) =>
                new Int32Value { Value = command.Value };

            /// <summary>
            /// Copies a single number out of the answer and ignores the rest of the progress in it.
            /// The source is the server's value, which need not equal command.Value.
            /// </summary>
            protected override void Apply(
                Player player,
                pexaDTO.PlayerProgress response,
                CheatSetPrestigeBar command
            ) => player.PlayerProgress.PrestigeTokenPoints = response.PrestigeTokenPoints;
        }
    }

    public sealed record CheatRefreshPrestigeBar : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<CheatRefreshPrestigeBar, pexaDTO.PlayerProgress>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_REFRESH_PRESTIGE_BAR
            )
        {
            protected override IMessage GetRequestArgs(CheatRefreshPrestigeBar command) => new Empty();

            /// <summary>
            /// Uses the same fill method as PrestigeCommand, so a change to FillTokenBar affects
            /// this command as well. CheatSetPrestigeBar doesn't go through it.
            /// </summary>
            protected override void Apply(
                Player player,
                pexaDTO.PlayerProgress response,
                CheatRefreshPrestigeBar command
            ) => PrestigeCommand.FillTokenBar(player.PlayerProgress, response);
        }
    }
}
