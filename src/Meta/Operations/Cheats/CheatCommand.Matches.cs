/*
 * Changes match results, rating, profile statistics and teammates for tests. Each handler packs
 * its command into one request message. Only ChangeBattleRating gets data back and writes it into
 * the local player; the others receive an Empty answer and override no Apply, so their handlers
 * here copy nothing into the player.
 */
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Meta.Operations;

public static partial class CheatCommand
{
    /// <summary>Ends a match with a chosen result. The server sends the same two events as after a real
    /// match.</summary>
    public sealed record CheatFinishBattle(int HeroId, pexaDTO.PlayerBattleStatus BattleStatus, int Round)
        : IQueuedCommand
    {
        /// <summary>
        /// The Empty answer says nothing about the result of the match. Whatever the match changes
        /// has to reach the player through the two events.
        /// </summary>
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<CheatFinishBattle, Empty>(executor, errorHandler, state, MSP.Request.CHEAT_FINISH_BATTLE)
        {
            protected override IMessage GetRequestArgs(CheatFinishBattle command) =>
                new pexaDTO.CheatFinishBattle
                {
                    HeroId = command.HeroId,
                    Status = command.BattleStatus,
                    Round = command.Round,
                };
        }
    }

    /// <summary>
    /// The three values are sent together. A caller who wants to change only the rating must also
    /// pass the lose streak and the number of games that the player should have.
    /// </summary>
    public sealed record ChangeBattleRating(double BattleRating, int LoseStreak, int GamesPlayed) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<ChangeBattleRating, pexaDTO.BattleData>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_BATTLE_DATA
            )
        {
            protected override IMessage GetRequestArgs(ChangeBattleRating command) =>
                new pexaDTO.CheatBattleDataRequest
                {
                    BattleData = new()
                    {
                        BattleRating = command.BattleRating,
                        LoseStreak = command.LoseStreak,
                        NumberOfGames = command.GamesPlayed,
                    },
                };

            /// <summary>
            /// Fills the existing BattleData object from the answer. ArcadeQuery.DoesRewardClaimed
            /// reads its list of one-time rewards from the same object, so check that query when
            /// the filling changes.
            /// </summary>
            protected override void Apply(Player player, pexaDTO.BattleData response, ChangeBattleRating command) =>
                PlayerConverter.FillBattleData(player.BattleData, response);
        }
    }

    /// <summary>
    /// The four numbers go out in one Statistic message. As the answer is Empty, this command
    /// brings no new statistics back, and a view that shows them has to get them in another way.
    /// </summary>
    public sealed record CheatSocialProfileStatisticsCommand(int Kills, int Knockouts, int Matches, int Victories)
        : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<CheatSocialProfileStatisticsCommand, Empty>(
                executor,
                errorHandler,
                state,
                MSP.Request.CHEAT_SOCIAL_PROFILE_STATISTIC
            )
        {
            protected override IMessage GetRequestArgs(CheatSocialProfileStatisticsCommand command) =>
                new pexaDTO.CheatSocialProfileStatsRequest
                {
                    Statistic = new()
                    {
                        Kills = command.Kills,
                        Knockouts = command.Knockouts,
                        Matches = command.Matches,
                        Victories = command.Victories,
                    },
                };
        }
    }

    public sealed record AddFakeTeammate(int HeroID, int SkinID) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, PlayerState state)
            : CheatHandler<AddFakeTeammate, Empty>(executor, errorHandler, state, MSP.Request.CHEAT_ADD_FAKE_TEAMMATE)
        {
            /// <summary>
            /// Both ids are passed on unchecked; whether the skin belongs to the hero isn't tested
            /// here.
            /// </summary>
            protected override IMessage GetRequestArgs(AddFakeTeammate command) =>
                new pexaDTO.CheatFakeTeammateRequest { HeroId = command.HeroID, SkinId = command.SkinID };
        }
    }
}
