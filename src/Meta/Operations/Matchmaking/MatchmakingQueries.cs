/*
 * Asks the server for matchmaking services and looks up the settings of a queue. Three of the
 * queries go over the network: they get the endpoints for latency checks, join a queue or leave
 * it, and hand the server's response back unchanged as an observable result. The fourth calls a
 * script function and returns its converted result directly. Each record carries the caller's
 * input, and its nested Handler turns that into the arguments of the call.
 */
using Kestro.Networking;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.Matcmaking;
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Meta.Operations;

public static partial class MatchmakingQueries
{
    /// <summary>Returns the addresses at which the latency to each region can be measured.</summary>
    public sealed record GetQosEndpoints : IObservableQuery<pexaDTO.MatchmakerQosService>
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
            : OnlineQueryHandler<GetQosEndpoints, pexaDTO.MatchmakerQosService, pexaDTO.MatchmakerQosService>(
                executor,
                errorHandler
            )
        {
            protected override MSP.Request Request => MSP.Request.GET_QOS_ENDPOINTS;

            protected override ValidationResult Validate(GetQosEndpoints command) => ValidationResult.Valid;

            /// <summary>
            /// This request has no input, so the protobuf Empty message takes the place of the
            /// arguments.
            /// </summary>
            protected override IMessage GetRequestArgs(GetQosEndpoints command) => new Empty();

            protected override pexaDTO.MatchmakerQosService HandleQueryResponse(
                pexaDTO.MatchmakerQosService response,
                GetQosEndpoints command
            ) => response;
        }
    }

    /// <summary>
    /// QosResult carries the latency results to the server together with the queue to join. The
    /// environment isn't part of the record, because the handler adds it from the settings.
    /// </summary>
    public sealed record MatchmakingJoin(
        string ImpersonatedUserId,
        string QueueName,
        IReadOnlyList<pexaDTO.MatchmakingQoS> QosResult
    ) : IObservableQuery<pexaDTO.MatchmakingJoinResponse>
    {
        public sealed class Handler(
            IARPCExecutor executor,
            IARPCErrorHandler errorHandler,
            IAppSettings<EnvironmentSettings> environment
        )
            : OnlineQueryHandler<MatchmakingJoin, pexaDTO.MatchmakingJoinResponse, pexaDTO.MatchmakingJoinResponse>(
                executor,
                errorHandler
            )
        {
            protected override MSP.Request Request => MSP.Request.MATCHMAKING_JOIN;

            protected override ValidationResult Validate(MatchmakingJoin command) => ValidationResult.Valid;

            /// <summary>
            /// EnvironmentId is read from the settings each time a request is built, so callers
            /// don't choose it. QosResults is filled through a collection initializer, which adds
            /// the items to the message's own repeated field, so an empty list simply adds nothing.
            /// </summary>
            protected override IMessage GetRequestArgs(MatchmakingJoin command) =>
                new pexaDTO.MatchmakingJoinRequest
                {
                    ImpersonatedUserId = command.ImpersonatedUserId,
                    QueueInfo = new()
                    {
                        QueueName = command.QueueName,
                        EnvironmentId = environment.Settings.EnvironmentId,
                    },
                    QosResults = { command.QosResult },
                };

            protected override pexaDTO.MatchmakingJoinResponse HandleQueryResponse(
                pexaDTO.MatchmakingJoinResponse response,
                MatchmakingJoin command
            ) => response;
        }
    }

    public sealed record MatchmakingLeave(string ImpersonatedUserId)
        : IObservableQuery<pexaDTO.MatchmakingLeaveResponse>
    {
        public sealed class Handler(IARPCExecutor executor, IARPCErrorHandler errorHandler)
            : OnlineQueryHandler<MatchmakingLeave, pexaDTO.MatchmakingLeaveResponse, pexaDTO.MatchmakingLeaveResponse>(
                executor,
                errorHandler
            )
        {
            protected override MSP.Request Request => MSP.Request.MATCHMAKING_LEAVE;

            protected override ValidationResult Validate(MatchmakingLeave command) => ValidationResult.Valid;

            /// <summary>
            /// Leaving names just the user and no queue, unlike joining.
            /// </summary>
            protected override IMessage GetRequestArgs(MatchmakingLeave command) =>
                new pexaDTO.MatchmakingLeaveRequest { ImpersonatedUserId = command.ImpersonatedUserId };

            protected override pexaDTO.MatchmakingLeaveResponse HandleQueryResponse(
                pexaDTO.MatchmakingLeaveResponse response,
                MatchmakingLeave command
            ) => response;
        }
    }

    /// <summary>
    /// The result can be null, so callers have to handle that. A TutorialStep that is left out is
    /// passed on as null.
    /// </summary>
    public sealed record GetMatchmakerQueueInfo(string QueueName, int? TutorialStep = null)
        : IQuery<MatchmakerQueueInfo?>
    {
        public sealed class Handler(IServerTimeProvider time)
            : JsQueryHandler<GetMatchmakerQueueInfo, MatchmakerQueueInfo?>
        {
            protected override string GetJsFuncName => "getQueueInfo";

            protected override IJsConverter<MatchmakerQueueInfo?> GetConverter(JsConverters converters) =>
                converters.MatchmakerQueueInfoConverter;

            /// <summary>
            /// The time is read when the arguments are built, so two equal requests can send
            /// different times. It comes from the server time provider, not from the device's
            /// clock.
            /// </summary>
            protected override object GetJsArgs(GetMatchmakerQueueInfo request) =>
                new GetQueueInfoParameters(request.QueueName, time.CurrentServerTimeMs(), request.TutorialStep);
        }
    }
}
