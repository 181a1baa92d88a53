using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Maths;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Decides how much is drawn of each thing. One that hides the subject of the camera, or fills much of the picture
/// right at the camera, is seen through as a whole: a hole that moved with the hero would cut a wall into pieces.</summary>
sealed class SeenThings
{
    /// <summary>How long a thing takes to become see-through or solid, and how long it at least stays see-through, in
    /// seconds. So nothing flickers.</summary>
    const float Duration = 0.2f,
        Stay = 1;

    /// <summary>A camera that is farther from its last place than this has jumped, in metres.</summary>
    const float Jump = 5;

    /// <summary>What is nearer to the camera than this may fill the picture, in metres.</summary>
    const float Close = 2;

    /// <summary>Points over the picture at which it is looked for what fills it: so many across and down.</summary>
    const int Across = 6,
        Down = 4;

    /// <summary>Things are in the way if they fill so many of these points together. If one fills as many as the second, it
    /// leaves no trace: its dots would be all over the picture.</summary>
    const int FillsMuch = 4,
        FillsMost = 14;

    /// <summary>A wall that the subject runs along stays solid unless it hides them. It is no farther than this beside a
    /// hero's middle, in metres.</summary>
    const float Beside = 1;

    /// <summary>A post slips between these points. So what is narrower than this is in the way when it is as near to the
    /// camera, in metres.</summary>
    const float Narrow = 1.5f;

    /// <summary>A thing hides the subject if it blocks so many of the lines to their body.</summary>
    const int BlocksMuch = 2;

    /// <summary>What is no farther from a thing lies on it, in metres.</summary>
    const float OnThing = 0.3f;

    /// <summary>How far below a hero's middle they stand on something, or will land on it, in metres.</summary>
    const float Landing = 3;

    readonly record struct Member(Mesh Mesh, Matrix4x4 Inverse, Bounds Box);

    /// <summary>A thing that may be seen through as a whole.</summary>
    sealed class Thing(int number, List<Member> members, Bounds box)
    {
        readonly int fixedCount = members.Count;
        readonly Bounds fixedBox = box;

        public int Number => number;

        /// <summary>Those that never move come first.</summary>
        public List<Member> Members => members;
        public Bounds Box { get; private set; } = box;

        /// <summary>How many of the points over the picture it fills.</summary>
        public int Filled;

        /// <summary>When it was last in the way, and what shall remain of it.</summary>
        public float InWayAt = float.MinValue,
            Trace;

        /// <summary>How much of it is drawn.</summary>
        public float Share = 1;

        public void Add(in Member member)
        {
            Box = members.Count == 0 ? member.Box : Box.Union(member.Box);
            members.Add(member);
        }

        public void RemoveMoving()
        {
            members.RemoveRange(fixedCount, members.Count - fixedCount);
            Box = fixedBox;
        }
    }

    readonly List<Thing> things;

    /// <summary>Those of the things that may have moving members, by <see cref="MeshInstance.Thing"/>.</summary>
    readonly Dictionary<int, Thing> moving = [];
    Visibility[] visibilities;
    readonly Vector3[] toBody = new Vector3[7],
        toPicture = new Vector3[Across * Down];

    Vector3 toSide,
        lastEye;
    float lastTime;

    public SeenThings(StaticPart[] parts)
    {
        var objects = parts.SelectMany(part => part.Objects).ToArray();
        visibilities = new Visibility[objects.Select(merged => merged.Thing + 1).DefaultIfEmpty().Max()];
        foreach (var merged in objects)
            visibilities[merged.Thing] = merged.Kind == ThingKind.Landscape ? Visibility.Landscape : Visibility.Holed;
        things = [];
        foreach (var members in objects.Where(merged => merged.Kind == ThingKind.Whole).GroupBy(merged => merged.Thing))
        {
            var thing = new Thing(
                members.Key,
                [.. members.Select(member => MemberOf(member.Instance, member.Box))],
                members.Select(member => member.Box).Aggregate((a, b) => a.Union(b))
            );
            things.Add(thing);
            if (members.Max(member => member.Instance.Thing) is not 0 and var number)
                moving[number] = thing;
        }
    }

    static Member MemberOf(MeshInstance instance, in Bounds box)
    {
        Matrix4x4.Invert(instance.Transform, out var inverse);
        return new Member(instance.Mesh, inverse, box);
    }

    /// <summary>Adds an object that may move to its thing. It counts in the next <see cref="Update"/> only.</summary>
    public void Add(MeshInstance instance)
    {
        var box = instance.Mesh.Bounds.Transformed(instance.Transform);
        if (!moving.TryGetValue(instance.Thing, out var thing))
        {
            moving[instance.Thing] = thing = new Thing(visibilities.Length, [], box);
            things.Add(thing);
            Array.Resize(ref visibilities, visibilities.Length + 1);
        }
        thing.Add(MemberOf(instance, box));
    }

    public Visibility Of(MeshInstance instance) => visibilities[moving[instance.Thing].Number];

    /// <summary>How much is drawn of each thing, by its number.</summary>
    public ReadOnlySpan<Visibility> Visibilities => visibilities;

    /// <summary>Returns how much is drawn of a canvas that lies on a thing. From behind it isn't seen at all.</summary>
    public float ShareOf(CanvasPicture canvas, Camera camera)
    {
        var middle = canvas.Matrix.Translation;
        if (Vector3.Dot(Vector3.TransformNormal(Vector3.UnitZ, canvas.Matrix), camera.Position - middle) > 0)
            return 0;
        foreach (var thing in things)
            if (
                thing.Share < 1
                && Vector3.Distance(middle, Vector3.Clamp(middle, thing.Box.Min, thing.Box.Max)) < OnThing
            )
                return thing.Share;
        return 1;
    }

    /// <summary>Decides anew what is in the way.</summary>
    /// <param name="time">The time of the picture, in seconds.</param>
    public void Update(Camera? camera, float aspect, float time)
    {
        var sight = camera == null ? default : new Sight(camera);
        if (camera != null)
            Aim(camera, sight, aspect);
        var hasJumped = Vector3.Distance(sight.Eye, lastEye) > Jump;
        var step = hasJumped ? 1 : Math.Max(0, time - lastTime) / Duration;
        lastEye = sight.Eye;
        lastTime = time;
        foreach (var thing in things)
            thing.Filled = sight.MayBeHiddenBy(thing.Box) ? Blocked(thing, sight, toPicture) : 0;
        var filledByAll = things.Sum(static thing => thing.Filled);
        foreach (var thing in things)
        {
            if (hasJumped)
                thing.InWayAt = float.MinValue;
            if (sight.MayBeHiddenBy(thing.Box) && TraceOf(thing, sight, filledByAll) is { } trace)
            {
                thing.Trace = trace;
                thing.InWayAt = time;
            }
            var wanted = time - thing.InWayAt > Stay ? 1 : thing.Trace;
            thing.Share += Math.Clamp(wanted - thing.Share, -step, step);
            var carriesSubject = thing.Share < 1 && Blocks(thing, sight.Subject, -Vector3.UnitY * Landing);
            visibilities[thing.Number] = new Visibility(thing.Share, KeepsGround: carriesSubject ? 1 : 0);
        }
        foreach (var thing in moving.Values)
            thing.RemoveMoving();
    }

    void Aim(Camera camera, in Sight sight, float aspect)
    {
        var direction = sight.ToSubject.AsVector3();
        var side = Vector3.Cross(Vector3.UnitY, direction).NormalizeOrZero();
        var up = Vector3.Cross(direction, side);
        var subject = direction * sight.ToSubject.W;
        // What is right before the subject, or beside them, hides nothing.
        var before = 1 - 0.6f / sight.ToSubject.W;
        // Two lines go to the head, and two to the legs: what hides no more than one of these is in the way as well.
        Span<Vector2> body =
        [
            default,
            new(0, 0.6f),
            new(0, 0.35f),
            new(0, -0.5f),
            new(0, -0.6f),
            new(0.4f, 0),
            new(-0.4f, 0),
        ];
        toSide = side * Beside;
        for (var i = 0; i < body.Length; i++)
            toBody[i] = (subject + side * body[i].X + up * body[i].Y) * before;
        var high = MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        for (var i = 0; i < toPicture.Length; i++)
        {
            var x = (i % Across + 0.5f) / Across * 2 - 1;
            var y = (i / Across + 0.5f) / Down * 2 - 1;
            var way = camera.Forward + camera.Right * (x * high * aspect) + camera.Up * (y * high);
            toPicture[i] = Vector3.Normalize(way) * Close;
        }
    }

    /// <summary>Returns what shall remain of a thing that is in the way; otherwise null.</summary>
    float? TraceOf(Thing thing, in Sight sight, int filledByAll)
    {
        if (thing.Filled >= FillsMost)
            return 0;
        var hidesSubject = !sight.IsSubjectDown && Blocked(thing, sight, toBody) >= BlocksMuch;
        var box = thing.Box;
        var isPostAtCamera =
            Math.Max(box.Size.X, box.Size.Z) < Narrow
            && Vector3.Distance(sight.Eye, Vector3.Clamp(sight.Eye, box.Min, box.Max)) < Narrow;
        if (!hidesSubject && !isPostAtCamera && (thing.Filled == 0 || filledByAll < FillsMuch))
            return null;
        var isBeside = Blocks(thing, sight.Subject, toSide) || Blocks(thing, sight.Subject, -toSide);
        return isBeside && !hidesSubject ? null : Sight.Trace;
    }

    static int Blocked(Thing thing, in Sight sight, Vector3[] lines)
    {
        var count = 0;
        foreach (var line in lines)
            if (Blocks(thing, sight.Eye, line, sight.Feet))
                count++;
        return count;
    }

    /// <summary>Returns whether a line meets a thing above some height.</summary>
    static bool Blocks(Thing thing, Vector3 start, Vector3 line, float above = float.MinValue)
    {
        foreach (ref readonly var member in CollectionsMarshal.AsSpan(thing.Members))
            if (Blocks(member, start, line, above))
                return true;
        return false;
    }

    static bool Blocks(in Member member, Vector3 start, Vector3 line, float above)
    {
        if (!Meets(member.Box, start, line))
            return false;
        var from = Vector3.Transform(start, member.Inverse);
        var way = Vector3.TransformNormal(line, member.Inverse);
        if (!Meets(member.Mesh.Bounds, from, way))
            return false;
        var corners = member.Mesh.Vertices;
        var triangles = member.Mesh.Indices;
        for (var i = 0; i < triangles.Length; i += 3)
        {
            var a = corners[triangles[i]].Position;
            var ab = corners[triangles[i + 1]].Position - a;
            var ac = corners[triangles[i + 2]].Position - a;
            var across = Vector3.Cross(way, ac);
            var size = Vector3.Dot(ab, across);
            if (size == 0)
                continue;
            var offset = from - a;
            var u = Vector3.Dot(offset, across) / size;
            if (u is < 0 or > 1)
                continue;
            var turned = Vector3.Cross(offset, ab);
            var v = Vector3.Dot(way, turned) / size;
            if (v < 0 || u + v > 1)
                continue;
            var at = Vector3.Dot(ac, turned) / size;
            if (at is >= 0 and <= 1 && start.Y + line.Y * at > above)
                return true;
        }
        return false;
    }

    static bool Meets(in Bounds box, Vector3 from, Vector3 way)
    {
        var a = (box.Min - from) / way;
        var b = (box.Max - from) / way;
        var enter = Vector3.Min(a, b);
        var leave = Vector3.Max(a, b);
        return Math.Max(0, Math.Max(enter.X, Math.Max(enter.Y, enter.Z)))
            <= Math.Min(1, Math.Min(leave.X, Math.Min(leave.Y, leave.Z)));
    }
}
