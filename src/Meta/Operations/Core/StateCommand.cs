namespace Pexa.Meta.Operations;

public static partial class StateCommand
{
    /// <summary>Replaces the whole state by the player that the server has sent.</summary>
    public sealed record UpdatePlayer(pexaDTO.Player? Player) : ICommand
    {
        public sealed class Handler(PlayerState playerState) : CommandHandler<UpdatePlayer, Unit>
        {
            public override Unit Handle(UpdatePlayer request)
            {
                if (Require.OrLog(request.Player != null, "The server sent no player. The state stays as it is."))
                    playerState.PublishState(PlayerConverter.Convert(request.Player));
                return Unit.Default;
            }
        }
    }

    /// <summary>Sends a variable to the server. The player's state doesn't change, since it doesn't contain the
    /// variables.</summary>
    public sealed record SetServerVar(pexaDTO.SetVar SetVar) : IQueuedCommand
    {
        public sealed class Handler(
            INetworkConnectionRequestState requests,
            PlayerState playerState,
            IOfflineModificationCommitter committer
        ) : OfflineQueuedCommandHandler<SetServerVar>(requests, playerState, committer)
        {
            protected override void HandleResponse(SetServerVar request, Player newState) { }

            protected override MSP.Request GetOfflineRequest(SetServerVar request, Player state, out IMessage message)
            {
                message = request.SetVar;
                return MSP.Request.SET_VAR;
            }
        }
    }
}
