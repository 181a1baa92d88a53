/*
 * Chooses the ticket agent that suits the kind of queue, and supplies the agents with the player's
 * id from the state.
 */
using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

public sealed class TicketAgentFactory(
    IPlayerAuthentication authentication,
    IMediator mediator,
    IPlayerIdProvider player
) : IFactory<IMatchmakingQueueOptions, IMatchmakerTicketAgent>
{
    /// <summary>
    /// Team options also hand over their team model, because that agent has to wait for the
    /// teammates. Options of any other type throw, so a new kind of queue needs its own case here.
    /// </summary>
    public IMatchmakerTicketAgent Create(IMatchmakingQueueOptions options) =>
        options switch
        {
            SingleMatchmakingOptions or ArcadeMatchmakingOptions => new AuthorizedTicketAgent(
                authentication,
                mediator,
                player
            ),
            TeamMatchmakingOptions team => new TeamTicketAgent(authentication, mediator, player, team.TeamModel),
            _ => throw new ArgumentOutOfRangeException(nameof(options), options, "No ticket agent serves this queue."),
        };
}

public sealed class PlayerIdProvider(IReadOnlyStateContainer<Player> state) : IPlayerIdProvider
{
    /// <summary>
    /// Read from the state on each access, so it follows a change of player.
    /// </summary>
    public long PlayerId => state.State.PlayerId;
}
