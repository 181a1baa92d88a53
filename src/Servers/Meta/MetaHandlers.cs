using System.Text.RegularExpressions;
using CarrowmoorDTO;
using Engine.Hosting;
using Google.Protobuf;
using Kestro.Networking;
using Kestro.Offline.Proto;
using Pexa.Meta.Network;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;
using OfflineError = Kestro.Offline.Proto.RequestErrorCode;

namespace Pexa.Servers;

/// <summary>Answers one kind of request. The name of the class is the name of its command: <c>GetPlayer</c> answers
/// GET_PLAYER. Handlers are found by reflection, so a new class needs no registration.</summary>
abstract class MetaHandler
{
    public abstract IMessage? Handle(MetaCall call, ByteString payload);
}

abstract class MetaHandler<TRequest> : MetaHandler
    where TRequest : IMessage<TRequest>, new()
{
    static readonly MessageParser<TRequest> Parser = new(() => new TRequest());

    public override IMessage? Handle(MetaCall call, ByteString payload) => Handle(call, Parser.ParseFrom(payload));

    /// <summary>Handles the request and returns the answer; null for an empty answer. A handler refuses a request by
    /// throwing a <see cref="MetaError"/>.</summary>
    protected abstract IMessage? Handle(MetaCall call, TRequest request);
}

/// <summary>Base for requests that are only answered by a server for testers.</summary>
abstract class CheatHandler<TRequest> : MetaHandler<TRequest>
    where TRequest : IMessage<TRequest>, new()
{
    public sealed override IMessage? Handle(MetaCall call, ByteString payload)
    {
        MetaError.Unless(call.Server.IsTester, quibDTO.RequestErrorCode.NotEnoughPermissions);
        return base.Handle(call, payload);
    }
}

/// <summary>Finds the handler of each request by its command, and answers requests.</summary>
static class MetaHandlers
{
    static readonly TimeSpan RetryPause = TimeSpan.FromSeconds(1);

    static readonly Dictionary<string, MetaHandler> All = typeof(MetaHandler)
        .Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(MetaHandler)) && !type.IsAbstract)
        .ToDictionary(type => CommandOf(type.Name), type => (MetaHandler)Activator.CreateInstance(type)!);

    public static MetaHandler Find(string cmd) =>
        All.GetValueOrDefault(cmd) ?? throw new MetaError(CommonError.InvalidRequest, $"{cmd} is unknown here");

    public static NetworkProtocolRequestDefinition DefinitionOf(string cmd) =>
        ((INetworkRequestsDefinitionContainer)MSPContainer.GetProtocolDefinition()).GetRequestDefinition(cmd);

    /// <summary>Answers a request. The change is saved first, then the answer is sent, and then the events that the
    /// change caused.</summary>
    public static void Answer(MetaServer server, MetaSession session, ClientToServer packet)
    {
        // Without the offline requests that wait for room on the disk, the next ones would be taken for a gap and dropped.
        var handler = All.GetValueOrDefault(packet.Cmd);
        var isComplete =
            handler is not (Handlers.ProcessOfflineBatch or Handlers.GetPlayer) || MatchResults.TrySaveWaiting(server);
        if (!isComplete && handler is Handlers.ProcessOfflineBatch)
        {
            Postpone(server, session, packet);
            return;
        }
        var answer = new ServerToClient { Id = packet.Id, Cmd = packet.Cmd };
        var isAnswered = false;
        try
        {
            server.Transact(() =>
            {
                server.AfterSave(() =>
                {
                    isAnswered = true;
                    session.Send(answer);
                });
                answer.Load = Run(new MetaCall(server, session.PlayerId, session), packet);
            });
        }
        catch (MetaError refusal) when (!isAnswered)
        {
            Log.Warning($"The meta server refuses {packet.Cmd}: {LogText.Short(refusal.Message)}");
            session.Send(refusal.AnswerTo(packet));
        }
        catch (InvalidProtocolBufferException) when (!isAnswered)
        {
            Log.Warning($"The meta server can't read {packet.Cmd}.");
            session.Send(new MetaError(CommonError.InvalidRequest).AnswerTo(packet));
        }
        catch (Exception error)
        {
            Log.Once(LogLevel.Error, $"The meta server failed at {packet.Cmd}: {LogText.Short(error.ToString())}");
            if (!isAnswered)
                AnswerFault(server, session, packet, error);
        }
    }

    /// <summary>Answers a request that failed through the server's own fault, such as a full disk. The client keeps its
    /// offline requests.</summary>
    static void AnswerFault(MetaServer server, MetaSession session, ClientToServer packet, Exception error)
    {
        var handler = Find(packet.Cmd);
        if (handler is not (Handlers.GetPlayer or Handlers.ProcessOfflineBatch))
            session.Send(new MetaError(CommonError.Error, error.Message).AnswerTo(packet));
        else if (server.TellIfDiskFull(error) && handler is Handlers.ProcessOfflineBatch)
            Postpone(server, session, packet);
        else
        {
            // The client sends its offline requests again as soon as it gets this answer.
            var answer = new MetaError(OfflineError.RecoverableOfflineRequestError, error.Message).AnswerTo(packet);
            server.Timers.After(RetryPause, () => session.Send(answer));
        }
    }

    /// <summary>Replays offline requests once there is room on the disk. Until then the answer accepts none of them. An
    /// error would make the client repeat them ahead of everything else, and the menus would wait for that.</summary>
    static void Postpone(MetaServer server, MetaSession session, ClientToServer packet)
    {
        session.Send(
            new ServerToClient
            {
                Id = packet.Id,
                Cmd = packet.Cmd,
                Load = new ResponseAndStateId().ToByteString(),
            }
        );
        var batch = OfflineRequestBatch.Parser.ParseFrom(packet.Load);
        if (session.PlayerId is { } playerId)
            MatchResults.Change(server, playerId, call => OfflineReplay.Run(call, batch));
    }

    static ByteString Run(MetaCall call, ClientToServer packet)
    {
        var response = Find(packet.Cmd).Handle(call, packet.Load);
        call.Finish(isPlayerSent: response is pexaDTO.ExtendedPlayer or pexaDTO.Player);
        var payload = response?.ToByteString() ?? ByteString.Empty;
        if (!DefinitionOf(packet.Cmd).isStateChanger)
            return payload;

        // Answers to requests that change the player also tell which offline requests the server has accepted.
        return new ResponseAndStateId
        {
            OfflineStateId = call.Player.OfflineStateId,
            Response = payload,
        }.ToByteString();
    }

    static string CommandOf(string name) => Regex.Replace(name, "(?<=.)[A-Z]", "_$0").ToLowerInvariant();
}
