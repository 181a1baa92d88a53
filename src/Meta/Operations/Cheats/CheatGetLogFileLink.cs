/*
 * Asks the game server for a download link to one log file of one match server. The handler checks
 * the environment, file and server id, packs them into a protobuf request, and unwraps the
 * StringValue answer into the plain string that the query yields.
 */
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Meta.Operations;

/// <summary>Returns the address at which a tester can download the log of a match server.</summary>
public sealed record CheatGetLogFileLink(string EnvironmentId, long ServerId, string LogFile) : IObservableQuery<string>
{
    public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
        : OnlineQueryHandler<CheatGetLogFileLink, StringValue, string>(executor, errorHandler)
    {
        protected override MSP.Request Request => MSP.Request.CHEAT_GET_MM_LOG_FILE_LINK;

        protected override ValidationResult Validate(CheatGetLogFileLink command)
        {
            if (string.IsNullOrEmpty(command.EnvironmentId))
                return ValidationResult.Invalid("Environment ID is required!");
            if (string.IsNullOrEmpty(command.LogFile))
                return ValidationResult.Invalid("Log file is required!");
            // Valid ids start at 1: 0, which is what an unset id holds, and negative numbers are
            // refused with this message.
            return Require.That(command.ServerId > 0, "Server ID is required!");
        }

        protected override IMessage GetRequestArgs(CheatGetLogFileLink command) =>
            new pexaDTO.CheatGetMMLogFileLinkRequest
            {
                EnvId = command.EnvironmentId,
                ServerId = command.ServerId,
                File = command.LogFile,
            };

        protected override string HandleQueryResponse(StringValue response, CheatGetLogFileLink command) =>
            response.Value;
    }
}
