using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

public static partial class CoreCommand
{
    /// <summary>Applies the player and the variables that the server sends after a match. If that player lacks the latest
    /// offline changes, only the new orders are taken over at once, since the rest would undo these changes.</summary>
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
                if (player != null && catchUp.IsBehind(player))
                {
                    mediator.Dispatch(new AccountCommand.AddOrder(catchUp.NewOrders(player), Regularly: false));
                    catchUp.Fetch();
                    return Unit.Default;
                }
                mediator.Dispatch(new StateCommand.UpdatePlayer(player));
                if (player != null)
                    serverVariablesHolder.Update(player.Vars);
                return Unit.Default;
            }
        }
    }
}
