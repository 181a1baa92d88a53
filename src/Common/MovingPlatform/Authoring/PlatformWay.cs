using Newtonsoft.Json;
using Pexa.Utils.Animator;

namespace Pexa.Common.MovingPlatform.Authoring;

/// <summary>A place on the way of a platform, within the object's own space.</summary>
public sealed class PlatformStop
{
    public Vector3 At { get; set; }
    public Quaternion Turn { get; set; } = Quaternion.Identity;

    /// <summary>Seconds; without them the way's own.</summary>
    public float? Wait { get; set; }

    /// <summary>Seconds from here to the next stop; without them the way's speed decides.</summary>
    public float? Time { get; set; }

    /// <summary>Played on each arrival.</summary>
    public ImpactEffectActionPreset Effect { get; set; }
}

/// <summary>How a platform goes from stop to stop, and its timetable made from that.</summary>
public class PlatformWay
{
    const int CurveSamples = 64;

    [JsonIgnore]
    public PlatformStop[] Route { get; set; } = [];

    /// <summary>From the last stop on to the first, instead of back the same way.</summary>
    public bool Loop { get; set; }

    /// <summary>Metres and degrees a second; the slower of the two counts.</summary>
    public float Speed { get; set; } = 3;
    public float TurnSpeed { get; set; } = 90;

    /// <summary>Seconds at each stop.</summary>
    public float Wait { get; set; }

    /// <summary>Share of a leg's length by share of its time; it starts and stops softly unless told
    /// otherwise.</summary>
    public BlobAnimationCurve Curve { get; set; } = new(new CurveKey(0, 0), new CurveKey(1, 1));

    public bool Turns => Route.Any(stop => stop.Turn != Quaternion.Identity);

    /// <summary>The timetable and its length in ticks.</summary>
    public (MovingPlatformWaypointPool Pool, int Length) ToTimetable(in LocalTransform place, int tickRate)
    {
        var entries = new List<MovingPlatformWaypointData>();
        var curve = MovingPlatformLinearCurve.CreateFromAnimationCurve([
            .. Enumerable
                .Range(0, CurveSamples + 1)
                .Select(i => (float)i / CurveSamples)
                .Select(t => new Vector2(t, Math.Clamp(Curve.Evaluate(t), 0, 1))),
        ]);
        var isEven = curve.Values.Length == 2;
        var order = Enumerable
            .Range(0, Route.Length)
            .Concat(Loop ? [] : Enumerable.Range(1, Math.Max(0, Route.Length - 2)).Reverse())
            .Append(0)
            .ToArray();
        var tick = 0;
        for (var i = 0; i < order.Length; i++)
        {
            var stop = Route[order[i]];
            var isEnd = i == order.Length - 1;
            var entry = new MovingPlatformWaypointData
            {
                CurveSpeedIndex = isEven ? -1 : 0,
                IndexWithoutWait = order[i],
                Tick = new NetworkTick((uint)tick),
                Position = place.TransformPoint(stop.At),
                Rotation = place.Rotation * stop.Turn,
                Effect = stop.Effect,
                SpawnEffectsAsChild = stop.Effect.AsChild,
            };
            entries.Add(entry);
            if (isEnd)
                break;
            if (TimeExtensions.TicksByRate(stop.Wait ?? Wait, tickRate) is > 0 and var wait)
                entries.Add(entry with { Tick = new NetworkTick((uint)(tick += wait)), Effect = default });

            // On the way back a leg takes as long as it did before.
            var next = order[i + 1];
            var seconds =
                Route[Loop ? order[i] : Math.Min(order[i], next)].Time ?? Duration(stop, Route[next], place.Scale);
            tick += Math.Max(1, TimeExtensions.TicksByRate(seconds, tickRate));
        }
        return (new MovingPlatformWaypointPool([.. entries], isEven ? [] : [curve]), tick);
    }

    float Duration(PlatformStop from, PlatformStop to, float scale)
    {
        var turn = 2 * (float)Math.Acos(MathF.Min(1, MathF.Abs(Quaternion.Dot(from.Turn, to.Turn))));
        return MathF.Max(Vector3.Distance(from.At, to.At) * scale / Speed, turn * Euler.ToDegrees / TurnSpeed);
    }
}
