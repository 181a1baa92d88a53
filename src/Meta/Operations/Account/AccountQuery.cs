/*
 * Answers two questions about accounts from two different sources. GetAccounts asks the server and
 * hands its answer on, while GetAccountDeletionSettings calls a script function on the device and
 * needs no connection of its own.
 */
using Kestro.Networking.Proto;
using Pexa.Meta.Models.Account;
using Pexa.Platform;

namespace Pexa.Meta.Operations;

public static partial class AccountQuery
{
    [JsArgument]
    public readonly record struct Platform(PlatformProvider.Platform platform);

    /// <summary>Returns the player's linked logins of these types. It is queued, because the game asks on its own
    /// whenever the menus open, and a change of the player that is sent meanwhile would be refused.</summary>
    public sealed record GetAccounts(IReadOnlyList<AuthType> AuthTypes) : IQueuedQuery<pexaDTO.GetAccountResponse>
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
            : OnlineQueryHandler<GetAccounts, pexaDTO.GetAccountResponse, pexaDTO.GetAccountResponse>(
                executor,
                errorHandler
            )
        {
            protected override MSP.Request Request => MSP.Request.GET_ACCOUNTS;

            protected override ValidationResult Validate(GetAccounts command) => ValidationResult.Valid;

            /// <summary>
            /// The collection initializer adds the types to the message's repeated field, so the
            /// caller's list is copied and not kept.
            /// </summary>
            protected override IMessage GetRequestArgs(GetAccounts command) =>
                new pexaDTO.GetAccountRequest { AuthTypes = { command.AuthTypes } };

            /// <summary>
            /// The answer type and the result type are the same, so there is nothing to convert and
            /// nothing is stored in the player state.
            /// </summary>
            protected override pexaDTO.GetAccountResponse HandleQueryResponse(
                pexaDTO.GetAccountResponse response,
                GetAccounts command
            ) => response;
        }
    }

    public sealed record GetAccountDeletionSettings : IQuery<AccountDeletionResult>
    {
        public sealed class Handler : JsQueryHandler<GetAccountDeletionSettings, AccountDeletionResult>
        {
            protected override string GetJsFuncName => "getAccountDeletionSettings";

            protected override IJsConverter<AccountDeletionResult> GetConverter(JsConverters converters) =>
                converters.AccountDeletionResultConverter;

            /// <summary>
            /// Takes the platform as the provider reports it. The ad queries differ here: they
            /// first check whether the mobile platform is forced.
            /// </summary>
            protected override object GetJsArgs(GetAccountDeletionSettings request) =>
                new Platform(PlatformProvider.GetPlatform());
        }
    }
}
