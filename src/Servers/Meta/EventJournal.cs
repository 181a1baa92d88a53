using Engine.Hosting;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Servers;

/// <summary>What the clients report, one JSON line an event. A client repeats an event whose answer it has missed; one that is among
/// the latest lines is not written again. A full file loses the older half of them.</summary>
/// <param name="largestFile">In bytes.</param>
sealed class EventJournal(string path, long largestFile = 8 << 20)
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
        if (new FileInfo(path).Length <= largestFile)
            return;
        _latest.RemoveRange(0, _latest.Count / 2);
        SafeFile.Write(path, string.Concat(_latest.Select(one => one + Environment.NewLine)), throughCaches: false);
    }
}
