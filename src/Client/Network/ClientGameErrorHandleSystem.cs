using Pexa.Common;
using Pexa.Common.Network;
using Pexa.Utils.Logging;

namespace Pexa.Client.Network;

/// <summary>Logs the errors of the match. One that ends it is kept in <see cref="ClientFlowState.Error"/>, for the player to read.</summary>
[InGroup<PresentationGroup>(First = true)]
[RunsIn(WorldKind.Client | WorldKind.ThinClient)]
public sealed class ClientGameErrorHandleSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<ErrorEvent>();
        Require<ClientFlowState>();
    }

    protected override void OnUpdate()
    {
        var waiting = World.SingletonBuffer<ErrorEvent>();
        if (waiting.IsEmpty)
            return;
        var errors = waiting.Span.ToArray();
        waiting.Clear();
        foreach (var told in errors)
        {
            var error = told.Error;
            World.Error($"[CLIENT {error.Severity}] code={error.ErrorCode}, msg: {error.Message.Text}");
            if (error.Severity != GameErrorSeverity.Critical)
                continue;
            World.Singleton<ClientFlowState>().Error = new NetworkError
            {
                Code = ErrorCode.ServerError,
                Message = ErrorCodesDescription.Get(error.ErrorCode) ?? error.Message.Text,
            };
            World.FindSceneObject<GameFlowEventReceiver>()?.OnError(new NetworkError { Code = ErrorCode.ServerError });
            return;
        }
    }
}
