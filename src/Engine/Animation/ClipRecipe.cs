using System.Globalization;
using System.Numerics;
using Engine.Content;
using Engine.Maths;
using Newtonsoft.Json;

namespace Engine.Animation;

/// <summary>A clip as its author writes it. Each bone has a line of keys, such as <c>"0 10 0 0, .5 -10 0 0"</c>. A key
/// is a time, as a share of the length, and three numbers. A smooth curve joins the keys, and continues from the end of
/// a loop to its start. At a key ending in <c>!</c> the curve stops for a moment, for a hard beat. From a key ending in
/// <c>&gt;</c> it goes straight to the next.</summary>
public sealed class ClipRecipe
{
    public sealed class Track
    {
        /// <summary>Degrees around X (forward), Y (right) and Z (to the left), applied in the order Z, X, Y.</summary>
        public string? Turn;
        public string? Move;
        public string? Scale;

        /// <summary>Height as a share. The width changes so that the volume stays the same. On the root it affects the
        /// whole body.</summary>
        public string? Squash;

        /// <summary>For a hand or foot: where it goes; the limb follows. The position of a hand is relative to its
        /// shoulder, in the space of the chest, in lengths of the arm: <c>0 0 1</c> is stretched out ahead. That of a
        /// foot is relative to its rest position, whatever the hips do, in heights of the hips; its turn is that of the
        /// sole.</summary>
        public string? Reach;

        /// <summary>With a reach: how many degrees the elbow or knee points further outwards.</summary>
        public string? Swing;

        /// <summary>For a hand with a reach: the direction in which the held item points, in the space of the
        /// chest.</summary>
        public string? Aim;
    }

    public float Length = 1;
    public bool Loop;

    /// <summary>The distance that the feet cover in a round, in heights of the hips. Animators need it to match the
    /// speed of a walk to that of the body, so that the feet don't slide.</summary>
    public float Ground;

    /// <summary>When true, only the left limbs are written. The right ones make the same movement, mirrored, half a
    /// length later.</summary>
    public bool Walk;

    /// <summary>When true, only the left limbs are written. The right ones make the same movement, mirrored, at the
    /// same time.</summary>
    public bool Both;

    /// <summary>When true, the clip is that of <see cref="Like"/> with left and right exchanged.</summary>
    public bool Mirror;

    /// <summary>Another clip, whose tracks are used for all bones that this clip has no track for.</summary>
    public string? Like;

    public Dictionary<string, Track> Bones = [];

    /// <summary>Events by name, such as "StepL" or "Swing", with their times.</summary>
    public Dictionary<string, string> Events = [];

    /// <summary>Animator parameters that follow a curve while the clip plays, such as <c>"0 1, .5 2"</c>. Each key is a
    /// time and a value.</summary>
    public Dictionary<string, string> Drives = [];

    /// <summary>The file that the clip was read from.</summary>
    [JsonIgnore]
    public string File = "";

    /// <summary>The parameters that the clip drives, with the times of their keys in seconds.</summary>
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
                                $"{File}: '{key.Trim()}', which drives '{entry.Key}', should be a time and a value."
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
            var position = track.Reach!.At(time);
            var swing = track.Swing.At(time).X;
            if (skeleton.Bones[end].Name.StartsWith("Foot", StringComparison.Ordinal))
                skeleton.PlaceFoot(
                    pose,
                    end,
                    skeleton.RestWorld[end].Translation + position * skeleton.Stride,
                    pose[end].Rotation,
                    swing
                );
            else
                skeleton.PlaceHand(pose, end, position, track.Aim?.At(time), swing);
        }

        void Collect(ClipRecipe recipe, int depth, bool mirror)
        {
            foreach (var (bone, track) in recipe.Bones)
            {
                Add(mirror ? OppositeBone(bone) : bone, track, 0, mirror);
                if (!bone.EndsWith('L') || recipe.Bones.ContainsKey(OppositeBone(bone)))
                    continue;
                if (recipe.Walk)
                    Add(mirror ? bone : OppositeBone(bone), track, 0.5f, !mirror);
                else if (recipe.Both)
                    Add(mirror ? bone : OppositeBone(bone), track, 0, !mirror);
            }
            if (recipe.Like is not { } like)
                return;
            if (depth > 8)
                throw new ContentException($"{File}: clip '{name}' is like itself.");
            Collect(
                others.TryGetValue(like, out var other)
                    ? other
                    : throw new ContentException(
                        $"{File}: clip '{name}' is like '{like}', which does not exist.{Nearest.Hint(like, others.Keys)}"
                    ),
                depth + 1,
                mirror ^ recipe.Mirror
            );
        }

        static string OppositeBone(string bone) =>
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
                    $"{File}: clip '{name}' moves '{bone}', which the skeleton lacks.{Nearest.Hint(bone, skeleton.Names)}"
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
                    $"{File}: clip '{name}', bone '{bone}': '{text.Trim()}' should be a time and its numbers."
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
            : throw new ContentException($"{File}: '{text.Trim()}' is not a number.");

    /// <summary>Turns angles in degrees into a rotation: around Z first, then X, then Y.</summary>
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

    /// <param name="Ending">The last character of the key's text, which may be ! or &gt;.</param>
    readonly record struct Key(float Time, Vector3 Value, char Ending)
    {
        public bool IsHard => Ending == '!';
        public bool IsStraight => Ending == '>';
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
            var fromIndex = next < 0 ? keys.Length - 1 : next - 1;
            var from = KeyAt(fromIndex);
            var to = KeyAt(fromIndex + 1);
            var span = to.Time - from.Time;
            var t = span > 0 ? (time - from.Time + (time < from.Time ? 1 : 0)) / span : 0;
            if (from.IsStraight)
                return Vector3.Lerp(from.Value, to.Value, t);
            // A cubic curve through both keys, with the slopes that the keys before and after give it.
            var leave = Slope(fromIndex) * span;
            var arrive = Slope(fromIndex + 1) * span;
            var t2 = t * t;
            var t3 = t2 * t;
            return from.Value * (2 * t3 - 3 * t2 + 1)
                + leave * (t3 - 2 * t2 + t)
                + to.Value * (3 * t2 - 2 * t3)
                + arrive * (t3 - t2);
        }

        Vector3 Slope(int index)
        {
            var before = KeyAt(index - 1);
            var key = KeyAt(index);
            var after = KeyAt(index + 1);
            return key.IsHard ? Vector3.Zero
                : key.IsStraight ? Between(key, after)
                : before.IsStraight ? Between(before, key)
                : Between(before, after);
        }

        static Vector3 Between(Key a, Key b) =>
            b.Time > a.Time ? (b.Value - a.Value) / (b.Time - a.Time) : Vector3.Zero;

        /// <summary>The key at an index, which in a loop may lie before the first round or after it.</summary>
        Key KeyAt(int index)
        {
            if (!loop)
                return keys[Math.Clamp(index, 0, keys.Length - 1)];
            // A loop may repeat its first key at time 1. Both are then the same moment. If their values differ, as
            // after a whole turn, each round adds the difference.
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
