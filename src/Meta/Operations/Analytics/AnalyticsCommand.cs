/*
 * Sends a finished round report to the server; TechAnalyticsSender builds the report, dispatches
 * this command and holds the subscription.
 */
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Meta.Operations;

public static partial class AnalyticsCommand
{
    public sealed record SendTechAnalytics(pexaDTO.RoundTechMetricAnalyticsRequest Data) : IObservableCommand
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
            : OnlineCommandHandler<SendTechAnalytics, Empty>(executor, errorHandler)
        {
            protected override MSP.Request Request => MSP.Request.BATTLE_TECH_STATS;

            protected override ValidationResult Validate(SendTechAnalytics command) => ValidationResult.Valid;

            protected override IMessage GetRequestArgs(SendTechAnalytics command) => command.Data;

            /// <summary>
            /// The answer is an Empty message, so there is nothing to take over into the player's
            /// state.
            /// </summary>
            protected override void HandleResponse(Empty response, SendTechAnalytics command) { }
        }
    }
}
