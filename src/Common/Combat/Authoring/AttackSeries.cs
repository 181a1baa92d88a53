using Engine.Hosting;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.Combat.Authoring;

/// <summary>The attacks from one file: what the steps of a trick play. Intervals are in frames of their clip.</summary>
public sealed class AttackSeries
{
    public TrickSeriesType Trick;

    /// <summary>Whether the series is played with empty hands, and with all items that have no series of their own for
    /// the trick.</summary>
    public bool BareHands;

    /// <summary>The items whose files refer to this series.</summary>
    internal ItemType[] Items = [];

    /// <summary>Whether the series is also played for all tricks and items without a series. Exactly one series must
    /// have this.</summary>
    public bool IsDefault;
    public Step[] Steps = [];
    string _file = "";

    public sealed class Step : FrameDataBlob
    {
        /// <summary>Id of the animation clip.</summary>
        public Hash128 Clip;
    }

    public static FrameInterval ReadInterval(JToken token) =>
        token is JArray { Count: 2 } pair
        && pair.All(frame => frame.Type == JTokenType.Integer && (long)frame is >= 0 and <= int.MaxValue)
            ? new FrameInterval((uint)pair[0], (uint)pair[1])
            : throw new FormatException("an interval is [first frame, frame after the last].");

    public static AttackSeries Parse(AuthoredJson json, string text, string file, int tickRate)
    {
        var tree = AuthoredJson.Tree(text, file);
        var series = json.Convert<AttackSeries>(tree, file);
        series._file = file;
        if (series.Steps.Length == 0)
            throw Wrong(tree, "a series needs at least one attack in Steps.");
        for (var i = 0; i < series.Steps.Length; i++)
        {
            var stepToken = tree[nameof(Steps)]![i]!;
            ToTicks(series.Steps[i], tickRate, message => Wrong(stepToken, message));
        }
        return series;

        ContentException Wrong(JToken token, string message) =>
            new($"{AuthoredJson.LocationOf(file, token)}: {message}");
    }

    /// <summary>Converts clip frames into ticks, in all intervals of a step.</summary>
    static void ToTicks(Step step, int tickRate, Func<string, Exception> wrong)
    {
        if (!(step.ClipLength > 0 && step.ClipSpeed > 0 && step.ClipFrameRate > 0))
            throw wrong(
                $"{nameof(step.ClipLength)}, {nameof(step.ClipSpeed)} and {nameof(step.ClipFrameRate)} must be above 0."
            );
        var frames = (uint)MathF.Ceiling(step.ClipLength * step.ClipFrameRate);
        foreach (var field in typeof(FrameDataBlob).GetFields())
        {
            if (field.GetValue(step) is not Array intervals)
                continue;
            for (var i = 0; i < intervals.Length; i++)
            {
                var record = (IFrameInterval)intervals.GetValue(i)!;
                var interval = record.Interval;
                if (interval.Begin > interval.End || interval.End > frames)
                    throw wrong(
                        $"{field.Name}[{i}] lasts from frame {interval.Begin} to {interval.End}, but the clip has {frames} frames."
                    );
                record.Interval = interval.Convert(tickRate, 1 / step.ClipFrameRate, step.ClipSpeed);
                intervals.SetValue(record, i);
            }
        }
    }

    /// <summary>Builds the tables of attacks. For an item that has no series of its own for a trick, the one for bare
    /// hands is used.</summary>
    public static (TrickSeriesTableSingletonStorageBlob Tricks, AttackClipsBlob Clips) Bake(
        AttackSeries[] all,
        IEnumerable<ItemType> items
    )
    {
        if (all.Count(series => series.IsDefault) != 1)
            throw new ContentException(
                $"One attack series must have {nameof(IsDefault)}; now: {List(all.Where(series => series.IsDefault))}."
            );
        AttackSeries[] ordered = [.. all.OrderByDescending(series => series.IsDefault)];
        var owners = new Dictionary<TrickSeriesPairKey, AttackSeries>();
        var map = new Dictionary<TrickSeriesPairKey, TrickSeriesPairValue>();
        var clips = new List<Hash128>();
        for (var i = 0; i < ordered.Length; i++)
        {
            if (!ordered[i].BareHands && ordered[i].Items.Length == 0 && !ordered[i].IsDefault)
                Log.Warning($"{ordered[i]._file}: no item names these attacks, and they are not for bare hands.");
            foreach (var item in ordered[i].BareHands ? [ItemType.None, .. ordered[i].Items] : ordered[i].Items)
            {
                var key = new TrickSeriesPairKey(ordered[i].Trick, item);
                if (!owners.TryAdd(key, ordered[i]))
                    throw new ContentException(
                        $"Two series have the same trick and item: {List([owners[key], ordered[i]])}."
                    );
                map[key] = new TrickSeriesPairValue(i, clips.Count);
            }
            clips.AddRange(ordered[i].Steps.Select(step => step.Clip));
        }
        var withBareHands = map.Where(entry => entry.Key.ItemType == ItemType.None).ToArray();
        foreach (var item in items)
        foreach (var (key, value) in withBareHands)
            map.TryAdd(key with { ItemType = item }, value);
        return (
            new TrickSeriesTableSingletonStorageBlob(map, [.. ordered.Select(series => series.Steps)]),
            new AttackClipsBlob([.. clips])
        );

        static string List(IEnumerable<AttackSeries> series) =>
            string.Join(", ", series.Select(entry => entry._file).DefaultIfEmpty("none"));
    }
}
