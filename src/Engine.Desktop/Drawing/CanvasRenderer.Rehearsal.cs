using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

sealed unsafe partial class CanvasRenderer
{
    /// <summary>Shapes that are prepared in one frame. More would hold up the loading bar.</summary>
    const int PreparedPerFrame = 2;

    readonly Queue<(CanvasPicture.Batch Batch, bool IsBehind)> unprepared = new(UsualBatches());

    /// <summary>Draws some of the usual shapes invisibly, as long as the loading screen is shown. So nothing is compiled
    /// when a card or a notice first appears. Drivers finish a program when it is first used, and those without a
    /// graphics card make a version of it for each kind of texture.</summary>
    public void Rehearse(RenderScene scene, Surface world)
    {
        var hasWorld = world.Depth != 0;
        if (!hasWorld || sorted.Count == 0 || scene.Letters == null)
            return;
        Bind(sorted[^1]);
        Gl.ActiveTexture(Gl.Texture0 + DepthUnit);
        Gl.BindTexture(Gl.Texture2D, world.Depth);
        BindLetters(scene.Letters);
        Gl.Enable(Gl.Blend);
        for (var i = 0; i < PreparedPerFrame && unprepared.TryDequeue(out var next); i++)
        {
            var batch = next.Batch;
            hiding = next.IsBehind ? Vector4.One : null;
            var program = ProgramFor(batch).Use();
            program.Set("_MainTex", 0).Set("_Letters", 1).Set("_Depth", DepthUnit).Set("_Matrix", default(Matrix4x4));
            Gl.BindTexture(Gl.Texture2D, cache[batch.Texture ?? scene.Letters].Id);
            BlendWith(batch);
            Gl.DrawElements(Gl.Triangles, 6, Gl.UnsignedInt, 0);
        }
        hiding = null;
        Gl.Disable(Gl.Blend);
    }

    static IEnumerable<(CanvasPicture.Batch, bool)> UsualBatches()
    {
        foreach (var needs in new[] { FlatNeeds.None, FlatNeeds.Clips, FlatNeeds.Shapes, FlatNeeds.More })
            yield return (new() { Needs = needs }, false);
        yield return (new() { Needs = FlatNeeds.Shapes, Material = new Material(Shaders.Gleam, Shaders.Gleam) }, false);

        // For the driver it makes a difference whether sides are powers of two, and whether there are smaller versions.
        List<Texture?> textures = [null];
        foreach (var side in new[] { 4, 5 })
        foreach (var hasMips in new[] { true, false })
            textures.Add(new Texture("rehearsal", side, side, new byte[side * side * 4]) { HasMips = hasMips });
        foreach (var texture in textures)
        {
            yield return (new() { Needs = FlatNeeds.Pictures, Texture = texture }, false);
            yield return (new() { Needs = FlatNeeds.Pictures | FlatNeeds.Clips, Texture = texture }, false);
            foreach (var isBehind in new[] { false, true })
                yield return (new() { Needs = FlatNeeds.All, Texture = texture }, isBehind);
        }
        yield return (
            new()
            {
                Needs = FlatNeeds.All,
                Texture = textures[1],
                Adds = true,
            },
            false
        );
    }
}
