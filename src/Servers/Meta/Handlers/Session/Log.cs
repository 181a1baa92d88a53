using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Saves the events that a client reports, and the number of the last event, from which the player's next
/// device continues to count.</summary>
sealed class Log : MetaHandler<LogRequest>
{
    protected override IMessage? Handle(MetaCall call, LogRequest request)
    {
        foreach (var text in request.Events)
        {
            var logged = ClientJson.Parse(text) ?? throw new MetaError(quibDTO.RequestErrorCode.InvalidLogEvent);
            if (call.Session.PlayerId == null)
                continue;
            call.Server.Journal.Add(call.Player.PlayerId, logged);
            if (logged["cid"] is Newtonsoft.Json.Linq.JValue { Value: long id })
                call.Player.LogData.ClientLogId = Math.Max(call.Player.LogData.ClientLogId, id);
        }
        return null;
    }
}
