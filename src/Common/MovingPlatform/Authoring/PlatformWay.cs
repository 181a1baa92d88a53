using Newtonsoft.Json;
using Pexa.Utils.Animator;

namespace Pexa.Common.MovingPlatform.Authoring;

/// <summary>A stop on the route of a platform, in the object's own space.</summary>
public sealed class PlatformStop
{
    public Vector3 At { get; set; }
    public Quaternion Turn { get; set; } = Quaternion.Identity;

    /// <summary>Seconds to wait at the stop; if null, <see cref="PlatformWay.Wait"/>.</summary>
    public float? Wait { get; set; }

    /// <summary>Seconds to the next stop; if null, they follow from the platform's speed.</summary>
    public float? Time { get; set; }

    /// <summary>Effect that is played on each arrival.</summary>
    public ImpactEffectActionPreset Effect { get; set; }
}

/// <summary>The route of a platform from stop to stop, from which its timetable is created.</summary>
public class PlatformWay
{
    const int CurveSamples = 64;

    [JsonIgnore]
    public PlatformStop[] Route { get; set; } = [];

    /// <summary>Whether the platform goes from the last stop directly to the first, instead of back through the other
    /// stops.</summary>
    public bool Loop { get; set; }

    /// <summary>Speeds in metres and degrees a second. If a stop changes both position and rotation, the slower one
    /// decides.</summary>
    public float Speed { get; set; } = 3;
    public float TurnSpeed { get; set; } = 90;

    /// <summary>Seconds to wait at each stop.</summary>
    public float Wait { get; set; }

    /// <summary>How much of the distance between two stops is done, by the elapsed share of the time. By default, the
    /// platform starts and stops smoothly.</summary>
    public BlobAnimationCurve Curve { get; set; } = new(new CurveKey(0, 0), new CurveKey(1, 1));

    public bool Turns => Route.Any(stop => stop.Turn != Quaternion.Identity);

    /// <summary>Creates the timetable, and returns it with its length in ticks.</summary>
    public (MovingPlatformWaypointPool Pool, int Length) ToTimetable(in LocalTransform transform, int tickRate)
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
                Position = transform.TransformPoint(stop.At),
                Rotation = transform.Rotation * stop.Turn,
                Effect = stop.Effect,
                SpawnEffectsAsChild = stop.Effect.AsChild,
            };
            entries.Add(entry);
            if (isEnd)
                break;
            if (TimeExtensions.TicksByRate(stop.Wait ?? Wait, tickRate) is > 0 and var wait)
                entries.Add(entry with { Tick = new NetworkTick((uint)(tick += wait)), Effect = default });

            // On the way back, the time between two stops is the same as on the way there.
            var next = order[i + 1];
            var seconds =
                Route[Loop ? order[i] : Math.Min(order[i], next)].Time ?? Duration(stop, Route[next], transform.Scale);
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
