using Engine.Hosting;
using Kestro.Logs;
using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Tests;

static class SessionEvents
{
    /// <summary>Returns the events of a type that the server holds once the client's queue is empty.</summary>
    public static JToken[] Reported(this Session session, string etype)
    {
        session.Until(() => session.Get<BaseEventLogger.LoggerData>().Events.Count == 0);
        return
        [
            .. File.ReadLines(Path.Combine(DataFolder.Require("servers"), "events.jsonl"))
                .Select(line => JObject.Parse(line)["event"]!)
                .Where(reported => (string?)reported["etype"] == etype),
        ];
    }
}
