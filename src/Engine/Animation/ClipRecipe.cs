using System.Globalization;
using System.Numerics;
using Engine.Content;
using Engine.Maths;
using Newtonsoft.Json;

namespace Engine.Animation;

/// <summary>A clip as its author writes it: for each bone a line of keys, <c>"0 10 0 0, .5 -10 0 0"</c>, each a time (a part of
/// the length) and three numbers. Keys are joined by a smooth curve that runs round the end of a loop; a key ending in
/// <c>!</c> stops the curve for a hard beat, one ending in <c>&gt;</c> goes straight to the next.</summary>
public sealed class ClipRecipe
{
    public sealed class Track
    {
        /// <summary>Degrees about X (forward), Y (right) and Z (to the left side), put together as Y, X, Z.</summary>
        public string? Turn;
        public string? Move;
        public string? Scale;

        /// <summary>Height alone: what is pressed flat grows as much in width. On the root it is the whole body.</summary>
        public string? Squash;

        /// <summary>For a hand or foot: where it goes; the limb follows. A hand is told from its shoulder, seen from the chest,
        /// in lengths of the arm: <c>0 0 1</c> is stretched out ahead. A foot is told from its place at rest, whatever the
        /// hips do, in heights of the hips, and its turn is that of the sole.</summary>
        public string? Reach;

        /// <summary>With a reach: degrees by which the elbow or knee swings outwards.</summary>
        public string? Swing;

        /// <summary>For a hand with a reach: where what it holds points to, seen from the chest.</summary>
        public string? Aim;
    }

    public float Length = 1;
    public bool Loop;

    /// <summary>Ground that the feet cover in one round, in heights of the hips. An animator that paces a state by speed needs it
    /// to keep the feet from sliding.</summary>
    public float Ground;

    /// <summary>Only the left limbs are written: the right ones do the same, mirrored, half a length later.</summary>
    public bool Walk;

    /// <summary>Only the left limbs are written: the right ones do the same, mirrored, at the same time.</summary>
    public bool Both;

    /// <summary>The whole clip is that of <see cref="Like"/> with left and right exchanged.</summary>
    public bool Mirror;

    /// <summary>Another clip whose tracks hold wherever this one has none.</summary>
    public string? Like;

    public Dictionary<string, Track> Bones = [];

    /// <summary>Time and name of what happens on the way: "Step", "Swing".</summary>
    public Dictionary<string, string> Events = [];

    /// <summary>Animator parameters that follow a curve while the clip plays: <c>"0 1, .5 2"</c>, each key a time and a value.</summary>
    public Dictionary<string, string> Drives = [];

    [JsonIgnore]
    public string Place = "";

    /// <summary>The parameters that the clip drives, by seconds.</summary>
    public IEnumerable<(string parameter, (float time, float value)[] keys)> DrivenParameters() =>
        Drives.Select(entry =>
            (
                entry.Key,
                entry
                    .Value.Split(',')
                    .Select(key =>
                        key.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var time, var value]
                            ? (Number(time) * Length, Number(value))
                            : throw new ContentException(
                                $"{Place}: '{key.Trim()}', which drives '{entry.Key}', should be a time and a value."
                            )
                    )
                    .ToArray()
            )
        );

    public Clip Build(string name, Skeleton skeleton, IReadOnlyDictionary<string, ClipRecipe> others)
    {
        var tracks = new SortedDictionary<int, Curves>();
        Collect(this, 0, false);
        var count = Math.Max(2, (int)MathF.Ceiling(Length * Clip.SamplesPerSecond) + 1);
        var samples = new BonePose[count][];
        int[] ends = [.. tracks.Where(track => track.Value.Reach != null).Select(track => track.Key)];
        int[] moved = [.. tracks.Keys.Union(ends.SelectMany(end => skeleton.LimbTo(end))).Order()];
        var pose = new BonePose[skeleton.Count];
        for (var i = 0; i < count; i++)
        {
            var time = i / (count - 1f);
            Array.Fill(pose, BonePose.Identity);
            foreach (var (bone, track) in tracks)
                pose[bone] = track.At(time);
            foreach (var end in ends)
                Reach(end, tracks[end], time);
            samples[i] = [.. moved.Select(bone => pose[bone])];
        }
        var events = Events.SelectMany(entry =>
            entry.Value.Split(',').Select(time => new ClipEvent(Number(time) * Length, entry.Key, 0))
        );
        return new Clip(name, Length, Loop, moved, samples, [.. events.OrderBy(entry => entry.Time)])
        {
            Ground = Ground * skeleton.Stride,
        };

        void Reach(int end, Curves track, float time)
        {
            var at = track.Reach!.At(time);
            var swing = track.Swing.At(time).X;
            if (skeleton.Bones[end].Name.StartsWith("Foot", StringComparison.Ordinal))
                skeleton.PlaceFoot(
                    pose,
                    end,
                    skeleton.RestWorld[end].Translation + at * skeleton.Stride,
                    pose[end].Rotation,
                    swing
                );
            else
                skeleton.PlaceHand(pose, end, at, track.Aim?.At(time), swing);
        }

        void Collect(ClipRecipe recipe, int depth, bool mirror)
        {
            foreach (var (bone, track) in recipe.Bones)
            {
                Add(mirror ? Other(bone) : bone, track, 0, mirror);
                if (!bone.EndsWith('L') || recipe.Bones.ContainsKey(Other(bone)))
                    continue;
                if (recipe.Walk)
                    Add(mirror ? bone : Other(bone), track, 0.5f, !mirror);
                else if (recipe.Both)
                    Add(mirror ? bone : Other(bone), track, 0, !mirror);
            }
            if (recipe.Like is not { } like)
                return;
            if (depth > 8)
                throw new ContentException($"{Place}: clip '{name}' is like itself.");
            Collect(
                others.TryGetValue(like, out var other)
                    ? other
                    : throw new ContentException(
                        $"{Place}: clip '{name}' is like '{like}', which does not exist.{Nearest.Hint(like, others.Keys)}"
                    ),
                depth + 1,
                mirror ^ recipe.Mirror
            );
        }

        static string Other(string bone) =>
            bone[^1] switch
            {
                'L' => bone[..^1] + 'R',
                'R' => bone[..^1] + 'L',
                _ => bone,
            };

        void Add(string bone, Track track, float shift, bool mirror)
        {
            var index = skeleton.IndexOf(bone);
            if (index < 0)
                throw new ContentException(
                    $"{Place}: clip '{name}' moves '{bone}', which the skeleton lacks.{Nearest.Hint(bone, skeleton.Names)}"
                );
            var across = mirror ? new Vector3(-1, 1, 1) : Vector3.One;
            tracks.TryAdd(
                index,
                new Curves(
                    Parse(track.Turn, Vector3.Zero, mirror ? new Vector3(1, -1, -1) : Vector3.One),
                    Parse(track.Move, Vector3.Zero, across),
                    Parse(track.Scale, Vector3.One, Vector3.One),
                    Parse(track.Squash, Vector3.UnitX, Vector3.One),
                    track.Reach == null ? null : Parse(track.Reach, Vector3.Zero, across),
                    Parse(track.Swing, Vector3.Zero, Vector3.One),
                    track.Aim == null ? null : Parse(track.Aim, Vector3.UnitZ, across)
                )
            );

            Curve Parse(string? keys, Vector3 rest, Vector3 side) =>
                keys == null
                    ? new Curve([], rest, Loop, 0)
                    : new Curve([.. keys.Split(',').Select(key => ReadKey(key, bone, side))], rest, Loop, shift);
        }

        Key ReadKey(string text, string bone, Vector3 side)
        {
            var parts = text.TrimEnd(' ', '!', '>').Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length is not (2 or 4))
                throw new ContentException(
                    $"{Place}: clip '{name}', bone '{bone}': '{text.Trim()}' should be a time and its numbers."
                );
            var value =
                parts.Length == 2
                    ? new Vector3(Number(parts[1]), 0, 0)
                    : new Vector3(Number(parts[1]), Number(parts[2]), Number(parts[3]));
            return new Key(Number(parts[0]), value * side, text.TrimEnd()[^1]);
        }
    }

    float Number(string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new ContentException($"{Place}: '{text.Trim()}' is not a number.");

    /// <summary>Degrees to a turn: about Z first, then X, then Y.</summary>
    public static Quaternion Angles(Vector3 degrees) => Euler.Zxy(degrees * Euler.ToRadians);

    sealed record Curves(Curve Turn, Curve Move, Curve Scale, Curve Squash, Curve? Reach, Curve Swing, Curve? Aim)
    {
        public BonePose At(float time)
        {
            var height = MathF.Max(0.05f, Squash.At(time).X);
            var width = 1 / MathF.Sqrt(height);
            return new BonePose(
                Move.At(time),
                Angles(Turn.At(time)),
                Scale.At(time) * new Vector3(width, height, width)
            );
        }
    }

    readonly record struct Key(float Time, Vector3 Value, char Way)
    {
        public bool IsHard => Way == '!';
        public bool IsStraight => Way == '>';
    }

    sealed class Curve(Key[] keys, Vector3 rest, bool loop, float shift)
    {
        readonly Key[] keys = [.. keys.OrderBy(key => key.Time)];

        public Vector3 At(float time)
        {
            if (keys.Length == 0)
                return rest;
            if (keys.Length == 1)
                return keys[0].Value;
            time += shift;
            if (shift > 0 || loop)
                time -= MathF.Floor(time);
            var next = Array.FindIndex(keys, key => key.Time > time);
            if (!loop && next == 0)
                return keys[0].Value;
            if (!loop && next < 0)
                return keys[^1].Value;
            var (b, c) = next < 0 ? (keys.Length - 1, keys.Length) : (next - 1, next);
            var (from, to) = (Of(b), Of(c));
            var span = to.Time - from.Time;
            var t = span > 0 ? (time - from.Time + (time < from.Time ? 1 : 0)) / span : 0;
            if (from.IsStraight)
                return Vector3.Lerp(from.Value, to.Value, t);
            var (leave, arrive) = (Slope(b) * span, Slope(c) * span);
            var (t2, t3) = (t * t, t * t * t);
            return from.Value * (2 * t3 - 3 * t2 + 1)
                + leave * (t3 - 2 * t2 + t)
                + to.Value * (3 * t2 - 2 * t3)
                + arrive * (t3 - t2);
        }

        Vector3 Slope(int index)
        {
            var before = Of(index - 1);
            var key = Of(index);
            var after = Of(index + 1);
            return key.IsHard ? Vector3.Zero
                : key.IsStraight ? Between(key, after)
                : before.IsStraight ? Between(before, key)
                : Between(before, after);
        }

        static Vector3 Between(Key a, Key b) =>
            b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : Vector3.Zero;

        Key Of(int index)
        {
            if (!loop)
                return keys[Math.Clamp(index, 0, keys.Length - 1)];
            // A loop may repeat its first key at 1; that one and the first are the same moment, and what lies between them, such as
            // a whole turn, adds up.
            var repeats = keys[^1].Time >= 1 && keys[0].Time <= 0;
            var count = repeats ? keys.Length - 1 : keys.Length;
            var round = (int)MathF.Floor((float)index / count);
            var key = keys[index - round * count];
            return key with
            {
                Time = key.Time + round,
                Value = repeats ? key.Value + (keys[^1].Value - keys[0].Value) * round : key.Value,
            };
        }
    }
}
