/*
 * Renames the player as an offline command. Validate asks the script's censor about the name,
 * Handle writes it to the new player state, and GetOfflineRequest describes the same change to the
 * server together with its price.
 */
namespace Pexa.Meta.Operations;

public static partial class AccountCommand
{
    /// <summary>Changes the player's name. The price is sent to the server, but isn't taken from the player
    /// here.</summary>
    public sealed record ChangeNameCommand(string Name) : ICommand
    {
        public sealed class Handler(
            IOfflineModificationCommitter committer,
            PlayerState playerState,
            IMediator mediator
        ) : OfflineCommandHandler<ChangeNameCommand>(committer, playerState)
        {
            /// <summary>
            /// Rests on the censor's verdict alone. Length and alphabet are judged by
            /// IsNameAllowed, which a caller has to dispatch separately.
            /// </summary>
            protected override bool Validate(ChangeNameCommand request, Player state) =>
                mediator.Dispatch(new AccountQuery.GetCensoredNickname(request.Name)).IsVerified;

            protected override void Handle(ChangeNameCommand request, Player newState)
            {
                PlayerConverter.FillDisplayName(newState, request.Name);
                newState.Counters.NicknameChangeCounter++;
            }

            protected override MSP.Request GetOfflineRequest(
                ChangeNameCommand request,
                Player state,
                out IMessage message
            )
            {
                var change = new pexaDTO.ChangeNameRequest { NewName = request.Name };
                // A null price means that the change is free, and the request's price list then
                // gets no entry.
                if (mediator.Dispatch(new AccountQuery.GetNameChangePrice()) is { } price)
                    change.Price.Add(price);
                message = change;
                return MSP.Request.CHANGE_NAME;
            }
        }
    }
}
