/*
 * Empties the world's ErrorEvent buffer, logs its entries in order and stops at the first critical
 * one. That error goes to the ClientFlowState singleton with a readable message, while the
 * GameFlowEventReceiver, if the scene has one, gets only the code.
 */
using Pexa.Common;
using Pexa.Common.Network;
using Pexa.Utils.Logging;

namespace Pexa.Client.Network;

/// <summary>Logs the errors of the match. An error that ends the match is kept in <see cref="ClientFlowState.Error"/>,
/// to be shown to the player.</summary>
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
        var pending = World.SingletonBuffer<ErrorEvent>();
        if (pending.IsEmpty)
            return;
        // Copying and clearing first means that each event is taken once, and that events added
        // during the loop stay for the next update.
        var errors = pending.Span.ToArray();
        pending.Clear();
        foreach (var errorEvent in errors)
        {
            var error = errorEvent.Error;
            World.Error($"[CLIENT {error.Severity}] code={error.ErrorCode}, msg: {error.Message.Text}");
            if (error.Severity != GameErrorSeverity.Critical)
                continue;
            World.Singleton<ClientFlowState>().Error = new NetworkError
            {
                Code = ErrorCode.ServerError,
                Message = ErrorCodesDescription.Get(error.ErrorCode) ?? error.Message.Text,
            };
            World.FindSceneObject<GameFlowEventReceiver>()?.OnError(new NetworkError { Code = ErrorCode.ServerError });
            // The first critical error of a batch wins; entries after it are neither logged nor
            // stored.
            return;
        }
    }
}
