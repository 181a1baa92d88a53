using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

public static partial class CoreCommand
{
    /// <summary>Applies the player and the variables that the server sends after a match.</summary>
    public sealed record SetBattleResult(pexaDTO.PvpBattleResult PvpBattleResult) : ICommand
    {
        public sealed class Handler(
            IMediator mediator,
            IServerVariablesHolder serverVariablesHolder,
            PlayerCatchUp catchUp
        ) : CommandHandler<SetBattleResult, Unit>
        {
            public override Unit Handle(SetBattleResult request)
            {
                var player = request.PvpBattleResult.UpdatedPlayer;
                mediator.Dispatch(new StateCommand.UpdatePlayer(player));
                if (player == null)
                    return Unit.Default;
                if (catchUp.IsBehind(player))
                    catchUp.Fetch();
                else
                    serverVariablesHolder.Update(player.Vars);
                return Unit.Default;
            }
        }
    }
}
