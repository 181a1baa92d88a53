using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    readonly HashSet<(ShaderKind, Variant, int pattern, bool isTransparent)> rehearsed = [];

    /// <summary>Uses each shader program once without drawing anything, as soon as a scene is loaded. Drivers finish a
    /// program only when it is first used, and the picture would stop for that. This includes programs for objects that
    /// are out of sight, and for the light of lamps.</summary>
    void Rehearse(RenderScene scene, StaticBatches batches, View view, float time)
    {
        var lighting = LightingOf(scene) & ~Variant.Lamps;
        for (var i = 0; i < batches.Batches.Count; i++)
        {
            var batch = batches.Batches[i];
            DrawLitAndUnlit(batch.Mesh, batch.Kind, Variant.Static, batch.Pattern, isTransparent: false);
        }
        foreach (ref readonly var item in items.AsSpan(0, itemCount))
        {
            if ((view.Layers >> item.Layer & 1) == 0 || item.Texture != 0)
                continue;
            DrawLitAndUnlit(item.Mesh, item.Kind, item.Needs, item.Pattern, item.Transparent);
        }

        // What heroes hold has an outline, too, but nobody holds anything yet.
        if (batches.Batches.Count > 0 && rehearsed.Add((ShaderKind.Hero, Variant.Outline, 0, false)))
            DrawNothing(batches.Batches[0].Mesh, Program(ShaderKind.Hero, Variant.Outline));

        void DrawLitAndUnlit(GpuMesh mesh, ShaderKind kind, Variant variant, int pattern, bool isTransparent)
        {
            if (!rehearsed.Add((kind, variant | lighting, pattern, isTransparent)))
                return;
            if (isTransparent)
                BeginBlending();
            ReadOnlySpan<Variant> sights =
                isTransparent || variant.HasFlag(Variant.Skinned) ? [0] : [0, Variant.Covering];
            foreach (var sight in sights)
            {
                DrawNothing(mesh, Program(kind, variant | lighting | sight, pattern));
                if (Settings.Level.Lamps > 0)
                    DrawNothing(mesh, Program(kind, variant | lighting | sight | Variant.Lamps, pattern));
            }
            Gl.Disable(Gl.Blend);
            Gl.DepthMask(1);
        }

        void DrawNothing(GpuMesh mesh, ShaderProgram program)
        {
            Light(program.Use(), scene, view, time);
            program.Set("_ViewProjection", default(Matrix4x4)).Set("_Base", 0);
            mesh.Bind();
            Gl.DrawElements(Gl.Triangles, Math.Min(3, mesh.IndexCount), Gl.UnsignedInt, 0);
        }
    }
}
