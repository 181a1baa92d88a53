/*
 * Sends the player's team actions to the server: create, join, kick, leave and share the match
 * status. Each handler checks the command against the local team model where needed, builds the
 * request and treats the answer. Create, join and leave put the answered team into the model at
 * once, because UpdateTeamEventHandler doesn't pass on the updates for these three. Kick ignores
 * its answer and relies on the update that follows.
 */
using Pexa.Matchmaking;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.Team;
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Meta.Operations;

public static partial class TeamCommand
{
    /// <summary>
    /// Creates a team for the two-player blitz queue. The queue is fixed here, so the command has
    /// no parameters.
    /// </summary>
    public sealed record CreateTeamCommand : IQueuedCommand
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            ITeamModel teamModel,
            IMatchmakerQueueProvider queues,
            IAppSettings<EnvironmentSettings> environment
        ) : OnlineCommandHandler<CreateTeamCommand, pexaDTO.BattleTeam>(executor, errorHandler)
        {
            /// <summary>
            /// Asks the provider on each use, once for the request and once for the answer, instead
            /// of keeping the name.
            /// </summary>
            string Queue => queues.GetBlitzCoopQueue(teamSize: 2);

            protected override MSP.Request Request => MSP.Request.BATTLE_TEAM_CREATE;

            /// <summary>
            /// A player can be in one team at a time, so the current one must be left first. The
            /// check uses the local model, before anything is sent.
            /// </summary>
            protected override ValidationResult Validate(CreateTeamCommand command) =>
                Require.That(!teamModel.HasTeam(), "Player already has team");

            /// <summary>
            /// The environment id goes with the queue name, so both together tell the server where
            /// the team will look for a match.
            /// </summary>
            protected override IMessage GetRequestArgs(CreateTeamCommand command) =>
                new pexaDTO.BattleTeamCreateRequest
                {
                    QueueInfo = new() { QueueName = Queue, EnvironmentId = environment.Settings.EnvironmentId },
                };

            protected override void HandleResponse(pexaDTO.BattleTeam response, CreateTeamCommand command)
            {
                teamModel.SetTeam(response);
                // Keeps the queue name in the model next to the team, so that it is at hand when
                // matchmaking starts.
                teamModel.MatchmakerQueue = Queue;
            }
        }
    }

    /// <summary>Joins a team. If the server refuses, the stream ends with an error with the name of the reason, such as
    /// "TeamNotFound" or "TeamIsFull".</summary>
    public sealed record JoinCommand(string TeamId) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, ITeamModel teamModel)
            : OnlineCommandHandler<JoinCommand, pexaDTO.BattleTeam>(executor, errorHandler)
        {
            /// <summary>
            /// Makes a refusal reach the caller as an error of the stream, so a caller that
            /// subscribes should handle errors.
            /// </summary>
            protected override bool ErrorOnFailure => true;

            protected override MSP.Request Request => MSP.Request.BATTLE_TEAM_JOIN;

            protected override ValidationResult Validate(JoinCommand command) =>
                Require.That(!teamModel.HasTeam(), "Already member of the team");

            protected override IMessage GetRequestArgs(JoinCommand command) =>
                new pexaDTO.BattleTeamJoinRequest { TeamId = command.TeamId };

            protected override void HandleResponse(pexaDTO.BattleTeam response, JoinCommand command) =>
                teamModel.SetTeam(response);

            protected override void ErrorHandle(IRPCResult result, JoinCommand command)
            {
                // The two expected refusals are handled here and skip the default treatment. Any
                // other code, for which HandleErrors returns false, goes to the base handler.
                if (!result.HandleErrors(pexaDTO.RequestErrorCode.TeamNotFound, pexaDTO.RequestErrorCode.TeamIsFull))
                    base.ErrorHandle(result, command);
            }
        }
    }

    /// <summary>Removes a member from the team. The team model changes when the server sends the update that
    /// follows.</summary>
    public sealed record KickCommand(long PlayerId) : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler, ITeamModel teamModel)
            : OnlineCommandHandler<KickCommand, pexaDTO.BattleTeam>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.BATTLE_TEAM_KICK;

            /// <summary>
            /// Checks the member to be removed, not the player who sends the command. An id that
            /// isn't in the team is rejected before a request is made.
            /// </summary>
            protected override ValidationResult Validate(KickCommand command) => IsMember(teamModel, command.PlayerId);

            protected override IMessage GetRequestArgs(KickCommand command) =>
                new pexaDTO.BattleTeamKickRequest { PlayerId = command.PlayerId };

            /// <summary>
            /// Empty on purpose: setting the team here too would apply the same change twice, as
            /// the server's update brings it.
            /// </summary>
            protected override void HandleResponse(pexaDTO.BattleTeam response, KickCommand command) { }
        }
    }

    /// <summary>
    /// Leaves the current team. The player's own id comes from the state, so the command needs no
    /// parameters.
    /// </summary>
    public sealed record LeaveCommand : IQueuedCommand
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            ITeamModel teamModel,
            IReadOnlyStateContainer<Player> state
        ) : OnlineCommandHandler<LeaveCommand, pexaDTO.BattleTeam>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.BATTLE_TEAM_LEAVE;

            protected override ValidationResult Validate(LeaveCommand command) =>
                IsMember(teamModel, state.State.PlayerId);

            protected override IMessage GetRequestArgs(LeaveCommand command) => new Empty();

            /// <summary>
            /// The update for leaving is filtered out by UpdateTeamEventHandler, so without this
            /// line the model would keep the old team.
            /// </summary>
            protected override void HandleResponse(pexaDTO.BattleTeam response, LeaveCommand command) =>
                teamModel.SetTeam(response);
        }
    }

    /// <summary>Lets the server send the address of the match to all members.</summary>
    public sealed record EngineTeamMatchmakerReadyCommand : IQueuedCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
            : OnlineCommandHandler<EngineTeamMatchmakerReadyCommand, Empty>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.BATTLE_TEAM_SHARE_STATUS;

            /// <summary>
            /// Has no precondition on the client, so the request is sent even if the local model
            /// holds no team.
            /// </summary>
            protected override ValidationResult Validate(EngineTeamMatchmakerReadyCommand command) =>
                ValidationResult.Valid;

            protected override IMessage GetRequestArgs(EngineTeamMatchmakerReadyCommand command) => new Empty();

            /// <summary>
            /// The answer carries no data. The address arrives as a separate event, which
            /// TeamToFightEventHandler treats.
            /// </summary>
            protected override void HandleResponse(Empty response, EngineTeamMatchmakerReadyCommand command) { }
        }
    }

    /// <summary>
    /// Shared by the commands and by TeamQuery. Kick passes the id of the other member; leaving and
    /// setting readiness pass the player's own id.
    /// </summary>
    internal static ValidationResult IsMember(ITeamModel teamModel, long playerId) =>
        Require.That(teamModel.Team.Value.ContainsPlayerId(playerId), "Player is not in the team");
}
