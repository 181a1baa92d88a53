using CarrowmoorDTO;
using Engine.Hosting;
using Google.Protobuf;
using Kestro.Offline.Proto;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;

namespace Pexa.Servers;

/// <summary>Answers one kind of request. Its command is its own name: <c>GetPlayer</c> answers GET_PLAYER. A new one
/// only has to be written.</summary>
abstract class MetaHandler
{
    /// <summary>Such answers also tell how far the offline requests are accepted.</summary>
    public virtual bool IsStateChange => false;

    public abstract IMessage? Handle(MetaCall call, ByteString load);
}

abstract class MetaHandler<TRequest> : MetaHandler
    where TRequest : IMessage<TRequest>, new()
{
    static readonly MessageParser<TRequest> Parser = new(() => new TRequest());

    public sealed override IMessage? Handle(MetaCall call, ByteString load) => Handle(call, Parser.ParseFrom(load));

    /// <summary>None for an empty answer.</summary>
    protected abstract IMessage? Handle(MetaCall call, TRequest request);
}

/// <summary>For requests that change the player and wait for the answer.</summary>
abstract class StateHandler<TRequest> : MetaHandler<TRequest>
    where TRequest : IMessage<TRequest>, new()
{
    public sealed override bool IsStateChange => true;
}

/// <summary>The table of all that the server can answer, by the name on the wire.</summary>
static class MetaHandlers
{
    static readonly Dictionary<string, MetaHandler> All = typeof(MetaHandler)
        .Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(MetaHandler)) && !type.IsAbstract)
        .ToDictionary(type => CommandOf(type.Name), type => (MetaHandler)Activator.CreateInstance(type)!);

    public static MetaHandler? Find(string cmd) => All.GetValueOrDefault(cmd);

    public static ServerToClient Answer(MetaCall call, ClientToServer packet)
    {
        var answer = new ServerToClient { Id = packet.Id, Cmd = packet.Cmd };
        try
        {
            var handler =
                Find(packet.Cmd) ?? throw new MetaError(CommonError.InvalidRequest, $"{packet.Cmd} is unknown here");
            var load = handler.Handle(call, packet.Load)?.ToByteString() ?? ByteString.Empty;
            answer.Load = !handler.IsStateChange
                ? load
                : new ResponseAndStateId
                {
                    OfflineStateId = call.Player.OfflineStateId,
                    Response = load,
                }.ToByteString();
            if (call.IsTouched)
                call.Players.Save(call.Player);
        }
        catch (Exception error)
        {
            Log.Warning($"The meta server refuses {packet.Cmd}: {error.Message}");
            answer.ErrorCode = (error as MetaError)?.Code ?? (int)CommonError.Error;
            answer.ErrorMessage = error.Message;
        }
        return answer;
    }

    static string CommandOf(string name) =>
        string.Concat(
            name.Select(
                (sign, i) =>
                    i > 0 && char.IsUpper(sign) ? $"_{char.ToLowerInvariant(sign)}" : $"{char.ToLowerInvariant(sign)}"
            )
        );
}
