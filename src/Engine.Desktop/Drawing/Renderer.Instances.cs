/*
 * Draws the moving objects in instanced calls, and the batches of the level between them.
 * CollectInstances sorts the visible objects and fills two arrays in the same order: items, which
 * decides how each is drawn, and data, which holds the values for the shaders. WriteVisibilities
 * then completes the records and appends the things of the level, and SendInstances uploads it
 * all, so these run in this order before anything is drawn. DrawSolid arranges the passes, and
 * DrawInstances joins equal neighbours into one call.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    /// <summary>
    /// Record counts the vectors of one instance in data: 0 to 12 come from Write, 13 from
    /// WriteVisibilities. Bones past MaxBones are left out by BonesOf.
    /// </summary>
    const int Record = 14,
        MaxBones = 255;

    /// <summary>Heights on the screen, in pixels, below which an object has no shadow or no outline, because nobody
    /// would see it.</summary>
    const float SmallestWithShadow = 10,
        SmallestWithOutline = 14;

    /// <summary>Shadows have soft edges, and need less detail than what is seen itself.</summary>
    const float ShadowDetail = 0.4f;

    /// <summary>A pose may reach beyond the bounds of a mesh by this factor.</summary>
    const float PoseReach = 1.3f;

    /// <summary>An instance with everything that decides how it is drawn. Its values for the shader are in
    /// <see cref="data"/>.</summary>
    struct Item
    {
        /// <summary>
        /// The level of detail picked for the object's height on the screen, so two items with the
        /// same source mesh may differ here.
        /// </summary>
        public GpuMesh Mesh;

        /// <summary>The simpler meshes that are drawn as its shadow and its outline. Null without them.</summary>
        public GpuMesh? Shadow,
            Outline;
        /// <summary>
        /// Zero means no texture. DrawInstances then leaves out the textured variant.
        /// </summary>
        public uint Texture;
        public ShaderKind Kind;
        /// <summary>
        /// Center and Radius form a sphere in the world. The radius includes the scale of the
        /// transform and, for skinned objects, PoseReach.
        /// </summary>
        public Vector3 Center;
        public float Radius;
        public int Layer,
            Pattern;
        public bool Effects,
            Skinned,
            DoubleSided;
        public Passes Passes;

        /// <summary>What it hides of the camera's subject.</summary>
        public ulong Hides;

        /// <summary>The share that is always drawn where it hides the subject.</summary>
        public float Remains;

        /// <summary>
        /// Write sets a first value, CollectInstances lowers it for what hides the subject, and
        /// WriteVisibilities replaces it for objects that belong to a thing.
        /// </summary>
        public Visibility Visibility;

        /// <summary>
        /// The variants that the object itself asks for. DrawInstances adds those of the pass, of
        /// the lighting and of the view.
        /// </summary>
        public readonly Variant Needs => (Skinned ? Variant.Skinned : 0) | (Effects ? Variant.Effects : 0);

        /// <summary>
        /// Compares what is set once for a whole draw call: program, texture and culling, and the
        /// layer that the view tests. Meshes are compared by the caller, since they depend on the
        /// pass. Colours and transforms may differ, because they are in the records.
        /// </summary>
        public readonly bool DrawsWith(in Item other) =>
            Texture == other.Texture
            && Kind == other.Kind
            && Skinned == other.Skinned
            && Pattern == other.Pattern
            && Effects == other.Effects
            && DoubleSided == other.DoubleSided
            && Layer == other.Layer;
    }

    /// <summary>
    /// Index i means the same object in items, in order and in the records of data. The arrays only
    /// grow, so entries from itemCount on are leftovers.
    /// </summary>
    Item[] items = new Item[256];
    (ulong key, MeshInstance instance)[] order = new (ulong, MeshInstance)[256];
    /// <summary>
    /// Holds the records of all instances first, then the bones of the poses, then the visibilities
    /// of the level's things.
    /// </summary>
    Vector4[] data = new Vector4[4096];
    /// <summary>
    /// dataCount is the number of vectors in use, and thingsAt the index of the first visibility of
    /// a thing.
    /// </summary>
    int itemCount,
        dataCount,
        thingsAt;
    uint dataBuffer,
        dataTexture;

    /// <summary>
    /// The pose that BonesOf was asked for last, and its place. It saves a lookup when neighbours
    /// share a pose.
    /// </summary>
    Matrix4x4[]? lastBones;
    int lastBonesAt;
    bool outlinesThrough;

    /// <summary>What the camera that films a hero has between itself and them. Cameras of portraits film nobody.</summary>
    Sight sight;

    /// <summary>How many metres a pixel of the shadow map covers.</summary>
    float shadowTexel;
    PropertyBlock globals = new();
    /// <summary>
    /// Where each pose starts in data. Arrays are compared by reference, so meshes that share one
    /// array share one copy of its bones.
    /// </summary>
    readonly Dictionary<Matrix4x4[], int> bonesAt = [];

    void PrepareInstances()
    {
        dataBuffer = Gl.Make(Gl.GenBuffers);
        dataTexture = Gl.Make(Gl.GenTextures);
    }

    /// <summary>Sorts the moving objects so that equal ones are neighbours, and writes down the values of all.</summary>
    void CollectInstances(RenderScene scene, int height)
    {
        itemCount = 0;
        var count = 0;
        if (order.Length < scene.Instances.Count)
            order = new (ulong, MeshInstance)[scene.Instances.Count * 2];
        for (var i = 0; i < scene.Instances.Count; i++)
        {
            var instance = scene.Instances[i];
            if (!instance.Visible || StaticPart.Takes(instance))
                continue;
            var material = instance.Material;
            // From the lowest bit: 24 bits of texture, 24 of mesh, 8 for the layer, then the kind,
            // and transparency at bit 60, so that transparent objects come last. Kind 2, layer 3,
            // mesh 5 and texture 7 give 0x0203000005000007. Numbers cut off by the masks can at
            // worst spoil the grouping, because DrawInstances compares the real values again.
            var key =
                (material.IsTransparent ? 1ul << 60 : 0)
                | (ulong)KindOf(material) << 56
                | (ulong)(instance.Layer & 31) << 48
                | (ulong)(cache.NumberOf(instance.Mesh) & 0xFFFFFF) << 24
                | (uint)(TextureOf(material) & 0xFFFFFF);
            order[count++] = (key, instance);
        }
        order.AsSpan(0, count).Sort(static (a, b) => a.key.CompareTo(b.key));
        if (items.Length < count)
            items = new Item[count * 2];
        if (data.Length < count * Record)
            data = new Vector4[count * Record * 2];
        // Bones are appended behind the space of all records. As that space is at least 14 vectors
        // long when there is an object, no pose starts at 0, and Write can use 0 for "no bones".
        dataCount = count * Record;
        // Places of poses hold for one collection only. The last pose must be forgotten as well,
        // or BonesOf would return a place from the previous one.
        bonesAt.Clear();
        lastBones = null;
        outlinesThrough = false;
        sight = cameras.Find(static camera => camera.Subject != null) is { } filming ? new Sight(filming) : default;
        globals = scene.Globals;
        // The width of the shadowed area divided by the pixels of the map: a radius of 20 metres
        // and 2048 pixels give about 0.02. Write divides by this and also reads sight and globals,
        // so all three are set before the loop.
        shadowTexel = ShadowRadius(scene.Sun) * 2 / Settings.Level.ShadowSize;
        for (var i = 0; i < count; i++)
            Write(order[i].instance, i, height, scene.Sun);
        itemCount = count;
        // Fading needs to know what all objects hide together, so this takes a second round after
        // every item has been written.
        var hidden = 0ul;
        foreach (ref readonly var item in items.AsSpan(0, count))
            hidden |= item.Hides;
        // Remains is the lower limit: with a fade of 0.8, an object whose share is 0.3 stays at
        // 0.3 instead of 0.2.
        foreach (ref var item in items.AsSpan(0, count))
            if (item.Hides != 0)
                item.Visibility = new Visibility(Math.Max(item.Remains, 1 - Sight.Fade(item.Hides, hidden)));
        cost.Instances = count;
    }

    /// <summary>
    /// Relies on the order left by CollectInstances. Objects whose Thing is 0 belong to none and
    /// keep their own visibility.
    /// </summary>
    void AddMovingThings(SeenThings things)
    {
        for (var i = 0; i < itemCount; i++)
            if (order[i].instance.Thing != 0)
                things.Add(order[i].instance);
    }

    /// <summary>Writes down how much is drawn of each moving object, and of each thing of the level.</summary>
    void WriteVisibilities(SeenThings things)
    {
        for (var i = 0; i < itemCount; i++)
        {
            // The visibility of the thing wins over the one from CollectInstances, so that the
            // parts of a thing look alike.
            if (order[i].instance.Thing != 0)
                items[i].Visibility = things.Of(order[i].instance);
            data[i * Record + 13] = items[i].Visibility.AsVector;
        }
        // From here on, one vector for each thing of the level. DrawBatches passes this index as
        // _Base.
        thingsAt = dataCount;
        dataCount += things.Visibilities.Length;
        if (data.Length < dataCount)
            Array.Resize(ref data, dataCount * 2);
        // The cast relies on a Visibility having the size of one Vector4, as room is made for one
        // vector each.
        MemoryMarshal.Cast<Visibility, Vector4>(things.Visibilities).CopyTo(data.AsSpan(thingsAt));
    }

    /// <summary>Sends all of these values to the driver at once.</summary>
    void SendInstances()
    {
        // The driver may need a longer buffer than the values fill, so the array grows to that
        // length before it is sliced.
        var sentCount = SoftwareDriver.BufferLength(dataCount);
        if (data.Length < sentCount)
            Array.Resize(ref data, sentCount);
        // The buffer is read as a texture of four floats a texel, so one texel is one Vector4, and
        // places in data are also places in the texture.
        Gl.BindBuffer(Gl.TextureBuffer, dataBuffer);
        Gl.Fill<Vector4>(Gl.TextureBuffer, data.AsSpan(0, sentCount), Gl.StreamDraw);
        Gl.ActiveTexture(Gl.Texture0 + 2);
        Gl.BindTexture(Gl.TextureBuffer, dataTexture);
        Gl.TexBuffer(Gl.TextureBuffer, Gl.Rgba32F, dataBuffer);
    }

    uint TextureOf(Material material) =>
        material.GetTexture(Shaders.MainTexture) is { } texture ? cache[texture].Id : 0;

    /// <summary>
    /// Fills vectors 0 to 12 of the object's record and its item. Numbers for the shader go into
    /// the record; what selects mesh, program or pass goes into the item.
    /// </summary>
    void Write(MeshInstance instance, int index, int height, Sun sun)
    {
        var (material, mesh) = (instance.Material, instance.Mesh);
        ref readonly var m = ref instance.Transform;
        var kind = KindOf(material);
        // The longest of the three transformed axes, so that the radius also holds for uneven
        // scales: a scale of (1, 2, 1) gives 2.
        var stretch = MathF.Sqrt(
            MathF.Max(
                m.M11 * m.M11 + m.M12 * m.M12 + m.M13 * m.M13,
                MathF.Max(m.M21 * m.M21 + m.M22 * m.M22 + m.M23 * m.M23, m.M31 * m.M31 + m.M32 * m.M32 + m.M33 * m.M33)
            )
        );
        // This has to come before the span below is taken. BonesOf may replace the array when it
        // grows, and a span taken earlier would write into the old one.
        var bones = mesh.IsSkinned && instance.Bones is { } pose ? BonesOf(pose) : 0;

        var record = data.AsSpan(index * Record, Record);
        // The matrix is stored by columns, which puts the translation into W. The fourth column is
        // left out, as it is (0, 0, 0, 1) for a transform of this kind.
        record[0] = new Vector4(m.M11, m.M21, m.M31, m.M41);
        record[1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
        record[2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        // Lit moves the colour towards LitColor and adds half its value to the glow. Without a
        // LitColor the colour stays as it is.
        var lit = Value(Shaders.Lit).X;
        record[3] = Value(Shaders.Color, Vector4.One);
        if (lit > 0)
            record[3] = Vector4.Lerp(record[3], Value(Shaders.LitColor, record[3]), lit);
        record[4] = new Vector4(
            Value(Shaders.Gloss).X,
            Value(Shaders.Glow).X + lit / 2,
            bones,
            Value(Shaders.Dissolve).X
        );
        // An object that receives no shadow is moved towards the sun in the shadow map, so that nothing can be in front
        // of it.
        record[11] = new Vector4(instance.ReceivesShadow ? 0 : 10, 0, 0, 0);
        var outline = 0f;
        var through = 0f;
        var effects = record[4].W > 0;
        // A value of 1 or more marks what the subject holds: it hides nothing and is drawn in
        // full. Smaller values are the share that remains visible.
        var remains = IsHero(kind) ? Value(Shaders.HeldBySubject).X : 0;
        var isHeld = remains >= 1;
        // Only skinned objects can hide the subject here. What is worn is tested at its wearer's
        // place.
        var hides = bones > 0 && !isHeld ? sight.HiddenBy(instance.Wearer ?? m, mesh.Bounds.Max.Y) : 0;
        var radius = mesh.Bounds.Radius * stretch;
        // W is the diameter in metres. The hero's values below replace this vector and therefore
        // carry W over.
        record[7] = new Vector4(0, 0, 0, radius * 2);
        if (IsHero(kind))
        {
            record[5] = Value(Shaders.FlashColor, Vector4.One) with { W = Value(Shaders.FlashValue).X };
            record[6] = Value(Shaders.FresnelColor, Vector4.One);
            // Heroes have an outline unless a property turns it off, since a missing value counts
            // as 1.
            outline = Value(Shaders.OutlineEnable, Vector4.One).X;
            through = Value(Shaders.OutlineThroughWalls).X;
            record[7] = new Vector4(
                Value(Shaders.FresnelPower, Vector4.One).X,
                Value(Shaders.FresnelMultiplier).X,
                outline * 2.2f,
                record[7].W
            );
            record[8] = Value(Shaders.OutlineColor, new Vector4(0.11f, 0.08f, 0.2f, 1));
            // A hidden outline without a colour of its own takes the usual one, so vector 8 must
            // be written first.
            record[12] = Value(Shaders.HiddenOutlineColor, record[8]);
            record[9] = Value(Shaders.SkinColor);
            record[10] = Value(Shaders.HairColor);
            record[11].Y = Value(Shaders.Hair).X;
            // Both kinds of indication are multiplied by this switch, so 0 turns them off
            // together.
            var indicates = Value(Shaders.UsesIndicate).X;
            record[11].Z = Value(Shaders.ObjectIndicate).X * indicates;
            record[11].W = Value(Shaders.TextureIndicate).X * indicates;
            // The costlier variant is chosen only if one of its values is in use. A new effect has
            // to be added here, or it won't show on objects without another one.
            effects =
                indicates > 0
                || record[11].Y > 0
                || record[4].W > 0
                || record[5].W > 0
                || record[7].Y > 0
                || record[9].W > 0
                || record[10].W > 0;
        }
        // One such object is enough for DrawSolid to draw the pass of hidden outlines.
        outlinesThrough |= through > 0;
        var center = Vector3.Transform(mesh.Bounds.Center, m);
        var seenHeight = SeenHeight(center, radius, instance.Layer, height);
        // Skinned meshes get a larger sphere, or limbs stretched beyond the bounds would vanish at
        // the edge of a view.
        var reach = bones > 0 ? radius * PoseReach : radius;
        var castsShadow =
            instance.CastsShadow
            && !material.IsTransparent
            && seenHeight > SmallestWithShadow
            && ShowsShadowOf(center, reach, sun);
        var isOutlined = outline > 0 && seenHeight > SmallestWithOutline;
        // A shadow needs no more detail than the shadow map can show: at 200 pixels on the screen,
        // a diameter of 2 metres and 0.02 metres a texel, the smaller number is 100, and 40 after
        // ShadowDetail. A negative determinant means a mirrored object, whose triangles turn the
        // other way, so it is drawn without culling.
        items[index] = new Item
        {
            Mesh = cache[mesh, seenHeight],
            Shadow = castsShadow
                ? cache.ShapeOf(mesh, Math.Min(seenHeight, radius * 2 / shadowTexel) * ShadowDetail)
                : null,
            Outline = isOutlined || through > 0 ? cache.ShapeOf(mesh, seenHeight) : null,
            Texture = TextureOf(material),
            Kind = kind,
            Layer = instance.Layer,
            Pattern = (int)Value(Shaders.Pattern).X,
            Effects = effects,
            Skinned = bones > 0,
            Center = center,
            Radius = reach,
            DoubleSided = material.IsDoubleSided || m.GetDeterminant() < 0,
            Passes = PassesOf(
                material.IsTransparent,
                castsShadow,
                isOutlined,
                isOutlinedThroughWalls: through > 0,
                isLast: through > 0 || bones > 0 || instance.Wearer != null
            ),
            Hides = hides,
            Remains = remains,
            // What belongs to the subject is never seen through, such as a mallet in their hands or a crown over their head.
            Visibility = bones > 0 || isHeld ? Visibility.Full : Visibility.Holed,
        };

        // The first place that has the property wins: the instance, its material, the globals of
        // the scene, then the given fallback.
        Vector4 Value(ShaderProperty property, Vector4 missing = default) =>
            instance.Properties != null && instance.Properties.TryGet(property, out var value)
            || material.Properties.TryGet(property, out value)
            || globals.TryGet(property, out value)
                ? value
                : missing;
    }

    /// <summary>Returns how many pixels high an object is for the nearest camera.</summary>
    float SeenHeight(Vector3 center, float radius, int layer, int height)
    {
        // Stays 0 if no camera counts, which leaves the object without shadow and outline.
        var most = 0f;
        foreach (var camera in cameras)
        {
            // Cameras that draw portraits for the menus and the HUD don't see the level and its heroes.
            if (camera.Target != null && (camera.Layers >> layer & 1) == 0)
                continue;
            // Distance says nothing about size without perspective, and a picture drawn once isn't
            // corrected later. Both get the highest detail, whatever the settings say.
            var isDrawnOnce = camera.Target is { IsDrawnOnce: true };
            if (isDrawnOnce || camera.OrthographicSize > 0 || camera.Projection != null)
                return float.MaxValue;
            var tall = camera.Target?.Height ?? height;
            // The lower limit avoids a division by zero when the camera is inside the object. A
            // radius of 1 at 10 metres, with 60 degrees and 1080 pixels, gives about 187 pixels.
            var distance = Math.Max(0.1f, Vector3.Distance(center, camera.Position));
            most = Math.Max(most, tall * radius / (MathF.Tan(camera.FieldOfView * MathF.PI / 360) * distance));
        }
        return most * Settings.Level.Detail;
    }

    /// <summary>
    /// Returns the index in data of the first of three vectors for each bone, and appends the pose
    /// if this collection hasn't met it yet.
    /// </summary>
    int BonesOf(Matrix4x4[] pose)
    {
        if (pose == lastBones)
            return lastBonesAt;
        if (!bonesAt.TryGetValue(pose, out var at))
        {
            bonesAt[pose] = at = dataCount;
            var count = Math.Min(pose.Length, MaxBones);
            if (data.Length < dataCount + count * 3)
                Array.Resize(ref data, (dataCount + count * 3) * 2);
            for (var i = 0; i < count; i++)
            {
                ref readonly var m = ref pose[i];
                data[dataCount++] = new Vector4(m.M11, m.M21, m.M31, m.M41);
                data[dataCount++] = new Vector4(m.M12, m.M22, m.M32, m.M42);
                data[dataCount++] = new Vector4(m.M13, m.M23, m.M33, m.M43);
            }
        }
        lastBones = pose;
        lastBonesAt = at;
        return at;
    }

    void DrawSolid(RenderScene scene, StaticBatches batches, View view, float time)
    {
        // Moving objects usually stand in front, so drawing them first saves drawing what is behind them. Those whose
        // outline shows through walls come last: whether something hides them can only be tested before they are drawn.
        // So do all heroes and what they wear, or it would show through them too.
        DrawInstances(view, Passes.Bodies, scene, time);
        DrawInstances(view, Passes.Outlines, scene, time);
        DrawBatches(scene, batches, view, time);
        if (outlinesThrough)
        {
            // With the test reversed, only what lies behind the drawn depth appears. Depth isn't
            // written meanwhile, or the farther outline would replace the depth of the wall. Both
            // are set back for the last bodies.
            Gl.DepthFunc(Gl.Greater);
            Gl.DepthMask(0);
            DrawInstances(view, Passes.HiddenOutlines, scene, time);
            Gl.DepthMask(1);
            Gl.DepthFunc(Gl.LessOrEqual);
        }
        DrawInstances(view, Passes.LastBodies, scene, time);
        DrawInstances(view, Passes.LastOutlines, scene, time);
    }

    void DrawBatches(RenderScene scene, StaticBatches batches, View view, float time)
    {
        batches.SortFrom(view.Eye);
        // Light and matrix are set again only when the program changes.
        ShaderProgram? current = null;
        foreach (var batch in batches.Batches)
        {
            if ((view.Layers >> batch.Layer & 1) == 0 || !view.Sees(batch))
                continue;
            // The covering variant is used only when this view sees through some thing in the
            // batch.
            var covering = IsReduced(batch, batches.Things.Visibilities, view.Sight) ? Variant.Covering : 0;
            var program = Program(batch.Kind, Variant.Static | covering | LightingOf(scene, view), batch.Pattern);
            if (program != current)
            {
                (current = program).Use();
                Light(current, scene, view, time);
                current.Set("_ViewProjection", view.Matrix).Set("_Base", thingsAt);
            }
            Draw(batch.Mesh, 1, ref cost.Level);
        }
    }

    /// <summary>
    /// Boxes and Things run in parallel: box i bounds the part of the batch that belongs to thing
    /// i. One reduced thing decides for the whole batch.
    /// </summary>
    static bool IsReduced(StaticBatches.Batch batch, ReadOnlySpan<Visibility> visibilities, in Sight sight)
    {
        for (var i = 0; i < batch.Boxes.Length; i++)
            if (visibilities[batch.Things[i]].IsReduced(sight, batch.Boxes[i]))
                return true;
        return false;
    }

    Variant LightingOf(RenderScene scene, View view) =>
        (LampsOf(scene, view) > 0 ? Variant.Lamps : 0) | (GradientOf(scene) != null ? Variant.Gradient : 0);

    /// <summary>
    /// The switch in the globals counts first, so a gradient that is set but turned off gives null.
    /// </summary>
    static Texture? GradientOf(RenderScene scene) =>
        scene.Globals.TryGet(Shaders.UsesShadowGradient, out var on) && on.X > 0
            ? scene.GlobalTextures.GetValueOrDefault(Shaders.ShadowGradient)
            : null;

    /// <summary>
    /// The program must be in use already. Texture unit 1 is the shadow map and 3 the gradient; 0
    /// is left to the main texture and 2 to the instance data.
    /// </summary>
    void Light(ShaderProgram program, RenderScene scene, View view, float time)
    {
        SetLight(program, scene, view);
        program
            .Set("_Time", time)
            .Set(
                "_Screen",
                new Vector4(view.Surface.Width, view.Surface.Height, 2f / view.Surface.Width, 2f / view.Surface.Height)
            );
        if (GradientOf(scene) is { } gradient)
            Bind(3, cache[gradient].Id);
        Bind(1, shadowMap);
    }

    /// <summary>Draws the instances of a pass. Neighbours of the same kind are drawn in one call.</summary>
    void DrawInstances(View view, Passes pass, RenderScene scene, float time)
    {
        ShaderProgram? current = null;
        var passProgram = ProgramOf(pass);
        var isOutline = passProgram.HasFlag(Variant.Outline);
        var isShadow = pass == Passes.Shadows;
        var opens = OpensBeforeSubject(pass);
        for (var i = 0; i < itemCount; i++)
        {
            if (!Wanted(items[i]))
                continue;
            ref readonly var first = ref items[i];
            // Not null here, because Write gives an item the passes for shadows and outlines only
            // together with the mesh for them.
            var mesh = MeshOf(first)!;
            var covering = Covering(first);
            var count = 1;
            // One call covers a gapless run of records, so the first object that differs or isn't
            // wanted ends it. Three equal items from 4 are drawn with _Base 4, and the loop goes
            // on at 7.
            while (
                i + count < itemCount
                && MeshOf(items[i + count]) == mesh
                && first.DrawsWith(items[i + count])
                && Wanted(items[i + count])
                && Covering(items[i + count]) == covering
            )
                count++;

            var variant = passProgram | first.Needs | covering;
            if (first.Texture != 0 && passProgram == Variant.Instanced)
                variant |= Variant.Textured;
            // Shadows and outlines don't depend on the exact kind. They need the hero's program
            // only for effects or an outline, and the simpler one otherwise.
            var program =
                passProgram == Variant.Instanced
                    ? Program(first.Kind, variant | LightingOf(scene, view), first.Pattern)
                    : Program(first.Effects || isOutline ? ShaderKind.Hero : ShaderKind.Toy, variant);
            if (program != current)
            {
                (current = program).Use().Set("_ViewProjection", view.Matrix);
                if (!isShadow)
                    Light(program, scene, view, time);
            }
            program.Set("_Base", i);
            if (variant.HasFlag(Variant.Textured))
            {
                program.Set("_MainTex", 0);
                Bind(0, first.Texture);
            }
            // Outlines show the inner side of their mesh, so that it appears around the body and
            // not over it. Culling is put back after each draw, because later draws rely on it.
            if (first.DoubleSided)
                Gl.Disable(Gl.CullFace);
            else if (isOutline)
                Gl.CullSide(Gl.Front);
            if (isShadow)
                Draw(mesh, count, ref cost.Shadows);
            else if (isOutline)
                Draw(mesh, count, ref cost.Outlines);
            else
                Draw(mesh, count, ref cost.Bodies);
            if (first.DoubleSided)
                Gl.Enable(Gl.CullFace);
            else if (isOutline)
                Gl.CullSide(Gl.Back);
            i += count - 1;
        }

        // Equal objects may have shadows and outlines of different detail, since that depends on their distance.
        GpuMesh? MeshOf(in Item item) =>
            isShadow ? item.Shadow
            : isOutline ? item.Outline
            : item.Mesh;

        // Layers don't matter for shadows, so an object casts one even where the view leaves out
        // its layer.
        bool Wanted(in Item item) =>
            (item.Passes & pass) != 0
            && (isShadow || (view.Layers >> item.Layer & 1) != 0)
            && view.Sees(item.Center, item.Radius);

        // Skinned bodies have the means to be seen through in each of their programs.
        Variant Covering(in Item item)
        {
            // The visibility is tested against a box, so the sphere is enclosed in a cube. This is
            // generous at the corners.
            var reach = new Vector3(item.Radius);
            var box = new Bounds(item.Center - reach, item.Center + reach);
            return opens && !item.Skinned && item.Visibility.IsReduced(view.Sight, box) ? Variant.Covering : 0;
        }
    }

    /// <summary>
    /// Adds the call to the costs of its pass and of the frame. Vertices and triangles count once
    /// for each instance.
    /// </summary>
    void Draw(GpuMesh mesh, int instances, ref PassCost pass)
    {
        mesh.Draw(instances);
        pass.Draws++;
        pass.Vertices += mesh.VertexCount * instances;
        cost.Draws++;
        cost.Triangles += mesh.IndexCount / 3 * instances;
    }
}
