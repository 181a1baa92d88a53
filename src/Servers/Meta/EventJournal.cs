using Engine.Hosting;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pexa.Servers;

/// <summary>Writes the events that clients report to a file, one line of JSON for each. A client sends an event again
/// when it has missed the answer, so an event that is among the latest lines isn't written again. When the file is
/// full, its older half is deleted.</summary>
/// <param name="largestFile">Size in bytes above which the file counts as full.</param>
sealed class EventJournal(string path, long largestFile = 8 << 20)
{
    const int RememberedLines = 10_000;

    List<string>? _latest;

    public void Add(long playerId, JToken reported)
    {
        _latest ??= File.Exists(path) ? [.. File.ReadLines(path).TakeLast(RememberedLines)] : [];
        var line = new JObject { ["player"] = playerId, ["event"] = reported }.ToString(Formatting.None);
        if (_latest.Contains(line))
            return;
        File.AppendAllLines(path, [line]);
        _latest.Add(line);
        if (_latest.Count > RememberedLines)
            _latest.RemoveAt(0);
        if (new FileInfo(path).Length <= largestFile)
            return;
        _latest.RemoveRange(0, _latest.Count / 2);
        SafeFile.Write(path, string.Concat(_latest.Select(text => text + Environment.NewLine)), throughCaches: false);
    }
}
