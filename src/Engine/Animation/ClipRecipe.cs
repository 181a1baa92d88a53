using System.Globalization;
using System.Numerics;
using Engine.Content;
using Engine.Maths;
using Newtonsoft.Json;

namespace Engine.Animation;

/// <summary>A clip as its author writes it: for each bone a line of keys, <c>"0 10 0 0, .5 -10 0 0"</c>, each a time (a part of
/// the length) and three numbers. Keys are joined by a smooth curve that runs round the end of a loop; a key ending in
/// <c>!</c> stops the curve for a hard beat.</summary>
public sealed class ClipRecipe
{
    public sealed class Track
    {
        /// <summary>Degrees about X (forward), Y (right) and Z (to the left side), put together as Y, X, Z.</summary>
        public string? Turn;
        public string? Move;
        public string? Scale;
    }

    public float Length = 1;
    public bool Loop;

    /// <summary>Only the left limbs are written: the right ones do the same, mirrored, half a length later.</summary>
    public bool Walk;

    /// <summary>Only the left limbs are written: the right ones do the same, mirrored, at the same time.</summary>
    public bool Both;

    /// <summary>Another clip whose tracks hold wherever this one has none.</summary>
    public string? Like;

    public Dictionary<string, Track> Bones = [];

    /// <summary>Time and name of what happens on the way: "Step", "Swing".</summary>
    public Dictionary<string, string> Events = [];

    [JsonIgnore] public string Place = "";

    public Clip Build(string name, Skeleton skeleton, IReadOnlyDictionary<string, ClipRecipe> others)
    {
        var tracks = new SortedDictionary<int, (Curve turn, Curve move, Curve scale)>();
        Collect(this, 0);
        var count = Math.Max(2, (int)MathF.Ceiling(Length * Clip.SamplesPerSecond) + 1);
        var samples = new BonePose[count][];
        for (var i = 0; i < count; i++)
        {
            var time = i / (count - 1f);
            samples[i] = [.. tracks.Values.Select(track => new BonePose(track.move.At(time), Angles(track.turn.At(time)), track.scale.At(time)))];
        }
        var events = Events.SelectMany(entry => entry.Value.Split(',').Select(time => new ClipEvent(Number(time) * Length, entry.Key, 0)));
        return new Clip(name, Length, Loop, [.. tracks.Keys], samples, [.. events.OrderBy(entry => entry.Time)]);

        void Collect(ClipRecipe recipe, int depth)
        {
            foreach (var (bone, track) in recipe.Bones)
            {
                Add(bone, track, 0, false);
                if (!bone.EndsWith('L') || recipe.Bones.ContainsKey(bone[..^1] + 'R')) continue;
                if (recipe.Walk) Add(bone[..^1] + 'R', track, 0.5f, true);
                else if (recipe.Both) Add(bone[..^1] + 'R', track, 0, true);
            }
            if (recipe.Like is not { } like) return;
            if (depth > 8) throw new ContentException($"{Place}: clip '{name}' is like itself.");
            Collect(others.TryGetValue(like, out var other) ? other
                : throw new ContentException($"{Place}: clip '{name}' is like '{like}', which does not exist.{Nearest.Hint(like, others.Keys)}"), depth + 1);
        }

        void Add(string bone, Track track, float shift, bool mirror)
        {
            var index = skeleton.IndexOf(bone);
            if (index < 0) throw new ContentException($"{Place}: clip '{name}' moves '{bone}', which the skeleton lacks.{Nearest.Hint(bone, skeleton.Names)}");
            tracks.TryAdd(index, (Parse(track.Turn, Vector3.Zero, mirror ? new Vector3(1, -1, -1) : Vector3.One),
                Parse(track.Move, Vector3.Zero, mirror ? new Vector3(-1, 1, 1) : Vector3.One), Parse(track.Scale, Vector3.One, Vector3.One)));

            Curve Parse(string? keys, Vector3 rest, Vector3 side) => keys == null ? new Curve([], rest, Loop, 0)
                : new Curve([.. keys.Split(',').Select(key => ReadKey(key, bone, side))], rest, Loop, shift);
        }

        Key ReadKey(string text, string bone, Vector3 side)
        {
            var hard = text.TrimEnd().EndsWith('!');
            var parts = text.Replace("!", "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length != 4) throw new ContentException($"{Place}: clip '{name}', bone '{bone}': '{text.Trim()}' should be a time and three numbers.");
            return new Key(Number(parts[0]), new Vector3(Number(parts[1]), Number(parts[2]), Number(parts[3])) * side, hard);
        }

        float Number(string text) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value
            : throw new ContentException($"{Place}: clip '{name}': '{text.Trim()}' is not a number.");
    }

    /// <summary>Degrees to a turn: about Z first, then X, then Y.</summary>
    public static Quaternion Angles(Vector3 degrees) => Euler.Zxy(degrees * Euler.ToRadians);

    readonly record struct Key(float Time, Vector3 Value, bool Hard);

    sealed class Curve(Key[] keys, Vector3 rest, bool loop, float shift)
    {
        readonly Key[] keys = [.. keys.OrderBy(key => key.Time)];

        public Vector3 At(float time)
        {
            if (keys.Length == 0) return rest;
            if (keys.Length == 1) return keys[0].Value;
            time += shift;
            if (shift > 0 || loop) time -= MathF.Floor(time);
            var next = Array.FindIndex(keys, key => key.Time > time);
            if (!loop && next == 0) return keys[0].Value;
            if (!loop && next < 0) return keys[^1].Value;
            var (b, c) = next < 0 ? (keys.Length - 1, keys.Length) : (next - 1, next);
            var (from, to) = (Of(b), Of(c));
            var span = to.Time - from.Time;
            var t = span > 0 ? (time - from.Time + (time < from.Time ? 1 : 0)) / span : 0;
            var leave = from.Hard ? Vector3.Zero : Slope(Of(b - 1), to) * span;
            var arrive = to.Hard ? Vector3.Zero : Slope(from, Of(c + 1)) * span;
            var (t2, t3) = (t * t, t * t * t);
            return from.Value * (2 * t3 - 3 * t2 + 1) + leave * (t3 - 2 * t2 + t) + to.Value * (3 * t2 - 2 * t3) + arrive * (t3 - t2);
        }

        static Vector3 Slope(Key a, Key b) => b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : Vector3.Zero;

        Key Of(int index)
        {
            if (!loop) return keys[Math.Clamp(index, 0, keys.Length - 1)];
            // A loop may repeat its first key at 1; that one and the first are the same moment.
            var count = keys[^1].Time >= 1 && keys[0].Time <= 0 ? keys.Length - 1 : keys.Length;
            var round = (int)MathF.Floor((float)index / count);
            var key = keys[index - round * count];
            return key with { Time = key.Time + round };
        }
    }
}
