using Engine.Hosting;
using Engine.UI.Journeys;
using Newtonsoft.Json.Linq;

namespace Pexa.App;

/// <summary>Lets a journey check which events have reached the stand-in server.</summary>
static class JourneyEvents
{
    /// <summary>Whether the server has exactly COUNT events of a type, written as "TYPE COUNT". A third word is a text
    /// that they must contain. Fails if there are more.</summary>
    public static bool AreReported(JourneyLine line)
    {
        var path = Path.Combine(DataFolder.Path, "servers", "events.jsonl");
        if (!File.Exists(path))
            return false;

        using var file = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));

        // The server may be writing the last line.
        var count = file.ReadToEnd().Split('\n').SkipLast(1).Count(IsMeant);
        return count <= line.Number(1) ? count == line.Number(1) : throw line.Error($"The server has {count} of them.");

        bool IsMeant(string text) =>
            (string?)JObject.Parse(text)["event"]?["etype"] == line[0] && (line.Count < 3 || text.Contains(line[2]));
    }
}
