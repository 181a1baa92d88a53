using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Servers;

/// <summary>What the clients report, one JSON line an event. A client repeats an event whose answer it has missed; one that is among
/// the latest lines is not written again.</summary>
sealed class EventJournal(string path)
{
    const int Remembered = 10_000;

    List<string>? _latest;

    public void Add(long playerId, JToken reported)
    {
        _latest ??= File.Exists(path) ? [.. File.ReadLines(path).TakeLast(Remembered)] : [];
        var line = new JObject { ["player"] = playerId, ["event"] = reported }.ToString(Formatting.None);
        if (_latest.Contains(line))
            return;
        File.AppendAllLines(path, [line]);
        _latest.Add(line);
        if (_latest.Count > Remembered)
            _latest.RemoveAt(0);
    }
}
