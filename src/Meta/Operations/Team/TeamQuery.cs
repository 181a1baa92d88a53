/*
 * Sends the player's readiness to the server and hands the answered team back to the caller. It is
 * an observable query rather than a queued command, so the answer reaches the subscriber as a
 * value. The handler validates membership, builds the request and returns the response unchanged.
 */
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.Operations;

public static partial class TeamQuery
{
    /// <summary>Tells the server whether the player is ready. The team model doesn't change with the answer, but with
    /// the update that the server sends afterwards.</summary>
    public sealed record SetReadyQuery(
        bool Ready,
        string ImpersonatedUserId,
        IReadOnlyList<pexaDTO.MatchmakingQoS> QosResult
    ) : IObservableQuery<pexaDTO.BattleTeam>
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            ITeamModel teamModel,
            IReadOnlyStateContainer<Player> state
        ) : OnlineQueryHandler<SetReadyQuery, pexaDTO.BattleTeam, pexaDTO.BattleTeam>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.BATTLE_TEAM_SET_READINESS;

            /// <summary>
            /// Uses the same membership check as the team commands, with the player's own id, so a
            /// player outside the team sends nothing.
            /// </summary>
            protected override ValidationResult Validate(SetReadyQuery command) =>
                TeamCommand.IsMember(teamModel, state.State.PlayerId);

            /// <summary>
            /// The braces around QosResult add its items to the message's existing list rather than
            /// replacing the list.
            /// </summary>
            protected override IMessage GetRequestArgs(SetReadyQuery command) =>
                new pexaDTO.BattleTeamSetReadinessRequest
                {
                    Status = command.Ready,
                    ImpersonatedUserId = command.ImpersonatedUserId,
                    QosResults = { command.QosResult },
                };

            protected override pexaDTO.BattleTeam HandleQueryResponse(
                pexaDTO.BattleTeam response,
                SetReadyQuery command
            ) => response;
        }
    }
}
