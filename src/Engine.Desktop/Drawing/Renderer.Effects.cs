/*
 * Draws decals as boxes that read the depth already in the surface, and gathers trails, particles
 * and debug lines as quads. DrawThrough fills the shared corner array through AddTrail and Quad,
 * and Flush sends it in one draw call and empties it. A flush must therefore come before the bound
 * texture or the blending changes. PrepareSprites has to run before the first flush. Both passes
 * change driver state at their start and set it again at their end.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    /// <summary>
    /// These travel in the Z of Corner.At, where a particle without a picture puts the number of
    /// its shape instead, so they must differ from the values of ParticleShape.
    /// </summary>
    const float PlainTexture = 100,
        Ribbon = 101,
        Plain = 102;

    /// <summary>A streak is as long as its way in this time.</summary>
    const float StreakSeconds = 0.04f;

    /// <summary>
    /// The fields start at bytes 0, 12 and 16 and take 28 together. PrepareSprites gives the driver
    /// the same offsets, so order and types must match there.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Corner(Vector3 position, uint color, Vector3 at)
    {
        public Vector3 Position = position;
        public uint Color = color;
        public Vector3 At = at;
    }

    Corner[] corners = new Corner[1024];
    int cornerCount;
    uint spriteArray,
        spriteBuffer,
        quadIndices;
    /// <summary>
    /// How many quads the index buffer has room for. Their indices do not depend on what is drawn,
    /// so they are sent again only for a larger batch.
    /// </summary>
    int quadsHeld;
    GpuMesh? box;

    void PrepareSprites()
    {
        spriteArray = Gl.Make(Gl.GenVertexArrays);
        spriteBuffer = Gl.Make(Gl.GenBuffers);
        quadIndices = Gl.Make(Gl.GenBuffers);
        Gl.BindVertexArray(spriteArray);
        Gl.BindBuffer(Gl.ArrayBuffer, spriteBuffer);
        Gl.BindBuffer(Gl.ElementBuffer, quadIndices);
        for (var i = 0u; i < 3; i++)
            Gl.EnableVertexAttribArray(i);
        Gl.VertexAttribPointer(0, 3, Gl.Float, 0, sizeof(Corner), 0);
        Gl.VertexAttribPointer(1, 4, Gl.UnsignedByte, 1, sizeof(Corner), 12);
        Gl.VertexAttribPointer(2, 3, Gl.Float, 0, sizeof(Corner), 16);
    }

    void DrawDecals(RenderScene scene, View view)
    {
        ShaderProgram? current = null;
        foreach (var spot in scene.Decals)
        {
            // Half the diagonal encloses the box however it is rotated: a size of 2, 2, 1 has a
            // diagonal of 3 and so a radius of 1.5.
            if (
                !spot.Visible
                || (view.Layers >> spot.Layer & 1) == 0
                || !view.Sees(spot.Position, spot.Size.Length() / 2)
            )
                continue;
            if (current == null)
                BeginDecals(view);
            // Vectors are rows here, so the unit box is first scaled, then rotated, then moved.
            // The inverse leads from the world back into the unit box.
            var transform =
                Matrix4x4.CreateScale(spot.Size)
                * Matrix4x4.CreateFromQuaternion(spot.Rotation)
                * Matrix4x4.CreateTranslation(spot.Position);
            Matrix4x4.Invert(transform, out var inverse);
            var program = spot.Shape == ParticleShape.Soft ? softDecal : decal;
            // What depends only on the view stays set in a program, so it is sent again only when
            // the program changes from one decal to the next.
            if (program != current)
                (current = program)
                    .Use()
                    .Set("_ViewProjection", view.Matrix)
                    .Set("_FromScreen", view.FromScreen)
                    .Set("_Depth", 0)
                    .Set("_Size", new Vector4(1f / view.Surface.Width, 1f / view.Surface.Height, 0, 0));
            program
                .Set("_Box", transform)
                .Set("_ToBox", inverse)
                .Set("_Color", spot.Color)
                .Set("_Shape", (int)spot.Shape);
            Draw(box ??= UnitBox(), 1, ref cost.Bodies);
        }
        if (current == null)
            return;
        // Ends the state that BeginDecals set. Without a visible decal it was never set, hence the
        // return above.
        Gl.CullSide(Gl.Back);
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.DepthTest);
        view.Surface.BindAgain();
    }

    /// <summary>Makes the depth readable, which takes the driver a while, so call it only if a decal is seen.</summary>
    static void BeginDecals(View view)
    {
        view.Surface.BindToReadDepth();
        Bind(0, view.Surface.Depth);
        // The box must not be tested against the depth that its shader reads. Its front sides are
        // culled and its far sides drawn, so it still covers its pixels when the camera is inside
        // it. The last two blend factors keep the alpha of the surface as it was.
        Gl.Disable(Gl.DepthTest);
        Gl.Enable(Gl.Blend);
        Gl.BlendFuncSeparate(Gl.SourceAlpha, Gl.OneMinusSourceAlpha, Gl.Zero, Gl.One);
        Gl.CullSide(Gl.Front);
    }

    static void BeginBlending()
    {
        Gl.Enable(Gl.Blend);
        // Alpha gathers coverage instead of being blended like a colour: 0.5 over 0.5 gives 0.5 +
        // 0.5 * 0.5 = 0.75. Depth is not written, so transparent things don't cut holes into those
        // drawn after them.
        Gl.BlendFuncSeparate(Gl.SourceAlpha, Gl.OneMinusSourceAlpha, Gl.One, Gl.OneMinusSourceAlpha);
        Gl.DepthMask(0);
    }

    /// <summary>Draws everything transparent: materials, trails, particles and lines.</summary>
    void DrawThrough(RenderScene scene, View view, float time)
    {
        BeginBlending();
        DrawInstances(view, Passes.Transparent, scene, time);

        // A particle right in front of the camera would hide the match.
        var clearDepth = view.Sight.ToSubject.W > 0 ? 1.6f : 0;
        sprite.Use().Set("_ViewProjection", view.Matrix).Set("_MainTex", 0).Set("_ClearDepth", clearDepth);
        // Quads are turned by angle, velocity or line direction, so either side may face the
        // camera.
        Gl.Disable(Gl.CullFace);
        // Particles without a picture don't read it, but the driver prepares their shader for whatever is bound.
        Bind(0, clouds);
        RehearseEffects(view);
        foreach (var trail in scene.Trails)
            if (trail.Visible && trail.Count > 1 && (view.Layers >> trail.Layer & 1) != 0)
                AddTrail(trail, view, time);
        Flush(glows: false);
        foreach (var cloud in scene.Particles)
        {
            if (!cloud.Visible || cloud.Count == 0 || (view.Layers >> cloud.Layer & 1) == 0)
                continue;
            if (cloud.Texture != null)
                Bind(0, cache[cloud.Texture].Id);
            var kind = cloud.Texture != null ? PlainTexture : (float)cloud.Shape;
            foreach (ref readonly var particle in cloud.Live)
            {
                if (!view.Sees(particle.Position, ReachOf(particle)))
                    continue;
                var (sin, cos) = MathF.SinCos(particle.Angle);
                // Half the width and height of the quad, turned in the plane of the screen. At a
                // quarter turn, x points along Up and y against Right.
                var x = (view.Right * cos + view.Up * sin) * (particle.Size / 2);
                var y = (view.Up * cos - view.Right * sin) * (particle.Size / 2);
                // A streak slower than 0.01 stays an ordinary quad, because a velocity of zero has
                // no direction to normalize.
                if (cloud.Shape == ParticleShape.Streak && particle.Velocity.LengthSquared() > 1e-4f)
                {
                    // This reaches both ways from the middle: at speed 10 and size 0.2 it is 0.4 +
                    // 0.1 = 0.5, so the streak is 1 long. Its width lies across both the flight
                    // and the line of sight, which turns its broad side to the camera.
                    y = particle.Velocity * StreakSeconds + Vector3.Normalize(particle.Velocity) * (particle.Size / 2);
                    x = Vector3.Normalize(Vector3.Cross(y, particle.Position - view.Eye)) * (particle.Size / 2);
                }
                Quad(particle.Position, x, y, particle.Color.Packed, kind);
            }
            // Each cloud is flushed by itself, as the next may have another texture or another
            // blending.
            Flush(cloud.Glows);
        }
        foreach (var line in scene.Debug.Lines)
        {
            // A line that points at the camera, or has no length, has no side to widen it to and
            // is left out.
            var side = Vector3.Cross(line.To - line.From, (line.From + line.To) / 2 - view.Eye);
            if (side.LengthSquared() < 1e-10f)
                continue;
            Quad(
                (line.From + line.To) / 2,
                Vector3.Normalize(side) * (0.002f * Vector3.Distance((line.From + line.To) / 2, view.Eye)), // as wide on the screen at any distance
                (line.To - line.From) / 2,
                line.Color.Packed,
                Plain
            );
        }
        Flush(glows: false);
        Gl.Enable(Gl.CullFace);
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
    }

    /// <summary>Returns how far from its position a particle may be seen. A streak is the longer the faster it
    /// is.</summary>
    static float ReachOf(in Particle particle) => particle.Size + particle.Velocity.Length() * StreakSeconds;

    void AddTrail(Trail trail, View view, float time)
    {
        var before = (left: Vector3.Zero, right: Vector3.Zero, color: 0u);
        for (var i = 0; i < trail.Count; i++)
        {
            var point = trail[i];
            // The neighbours on both sides give the direction, so the ribbon bends evenly. The two
            // ends use themselves in place of the missing neighbour.
            var direction = trail[Math.Min(i + 1, trail.Count - 1)].Position - trail[Math.Max(i - 1, 0)].Position;
            var side = Vector3.Cross(direction, point.Position - view.Eye);
            // Runs from 0 at the tail to 1 at the head. The caller only passes trails of two or
            // more points, so this does not divide by zero.
            var along = (float)i / (trail.Count - 1);
            // The root widens the ribbon quickly behind its tip: of five points, the second is at
            // 0.25 and already has half the full width.
            side =
                side.LengthSquared() < 1e-10f
                    ? default
                    : Vector3.Normalize(side) * (trail.Width / 2 * MathF.Sqrt(along));
            var now = (
                left: point.Position - side,
                right: point.Position + side,
                color: Color.Lerp(trail.Tail, trail.Head, along).Packed
            );
            // The ball around this point reaches back to the previous one and so holds the whole
            // piece between them. A piece out of sight is skipped, but its edges are still kept
            // for the next.
            if (
                i > 0
                && view.Sees(point.Position, Vector3.Distance(point.Position, trail[i - 1].Position) + trail.Width)
            )
            {
                Reserve();
                corners[cornerCount++] = new Corner(before.left, before.color, new Vector3(0, -1, Ribbon));
                corners[cornerCount++] = new Corner(before.right, before.color, new Vector3(0, 1, Ribbon));
                corners[cornerCount++] = new Corner(now.right, now.color, new Vector3(0, 1, Ribbon));
                corners[cornerCount++] = new Corner(now.left, now.color, new Vector3(0, -1, Ribbon));
            }
            before = now;
        }
    }

    /// <summary>
    /// Takes half axes, so the quad is twice as long as x and y. The corners go round the edge, as
    /// QuadIndices expects.
    /// </summary>
    void Quad(Vector3 middle, Vector3 x, Vector3 y, uint color, float kind)
    {
        Reserve();
        corners[cornerCount++] = new Corner(middle - x - y, color, new Vector3(-1, -1, kind));
        corners[cornerCount++] = new Corner(middle + x - y, color, new Vector3(1, -1, kind));
        corners[cornerCount++] = new Corner(middle + x + y, color, new Vector3(1, 1, kind));
        corners[cornerCount++] = new Corner(middle - x + y, color, new Vector3(-1, 1, kind));
    }

    void Reserve()
    {
        // One doubling is enough, since the array starts at 1024 and only four corners are added
        // at a time.
        if (cornerCount + 4 > corners.Length)
            Array.Resize(ref corners, corners.Length * 2);
    }

    void Flush(bool glows)
    {
        if (cornerCount == 0)
            return;
        var quads = cornerCount / 4;
        Gl.BindVertexArray(spriteArray);
        Gl.BindBuffer(Gl.ArrayBuffer, spriteBuffer);
        Gl.Fill<Corner>(Gl.ArrayBuffer, corners.AsSpan(0, cornerCount), Gl.StreamDraw);
        // The index buffer is filled through the vertex array bound above. Room for twice as many
        // is made, so slowly growing batches don't refill it each time: 100 quads make room for
        // 200.
        if (quads > quadsHeld)
            Gl.Fill<int>(Gl.ElementBuffer, QuadIndices(quadsHeld = quads * 2), Gl.StaticDraw);
        // Adds the colour to what is behind it without darkening that. Afterwards the blending of
        // BeginBlending is set again, so the two must stay alike.
        if (glows)
            Gl.BlendFunc(Gl.SourceAlpha, Gl.One);
        Gl.DrawElements(Gl.Triangles, quads * 6, Gl.UnsignedInt, 0);
        if (glows)
            Gl.BlendFuncSeparate(Gl.SourceAlpha, Gl.OneMinusSourceAlpha, Gl.One, Gl.OneMinusSourceAlpha);
        cost.Draws++;
        cost.Triangles += quads * 2;
        cornerCount = 0;
    }

    internal static int[] QuadIndices(int quads)
    {
        var indices = new int[quads * 6];
        for (var i = 0; i < quads; i++)
        {
            // Two triangles share the diagonal from the first corner to the third: the second quad
            // gets 4, 5, 6 and 4, 6, 7.
            indices[i * 6] = i * 4;
            indices[i * 6 + 1] = i * 4 + 1;
            indices[i * 6 + 2] = i * 4 + 2;
            indices[i * 6 + 3] = i * 4;
            indices[i * 6 + 4] = i * 4 + 2;
            indices[i * 6 + 5] = i * 4 + 3;
        }
        return indices;
    }

    static GpuMesh UnitBox()
    {
        var vertices = new Vertex[8];
        // The bits of i choose the side on X, Y and Z: corner 5 is 101 in binary and lies at 0.5,
        // -0.5, 0.5. The triangles below rely on this numbering, and their winding decides which
        // sides are culled.
        for (var i = 0; i < 8; i++)
            vertices[i].Position = new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f);
        var mesh = new GpuMesh();
        mesh.Upload(
            vertices,
            [0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4, 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5]
        );
        return mesh;
    }
}
