using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Drivers finish a shader program only when it is first used, and make a version of it for each way to blend
/// and for each number of samples a pixel. The picture would stop for that, so programs are used beforehand, without
/// drawing anything.</summary>
public sealed unsafe partial class Renderer
{
    readonly HashSet<(ShaderKind, Variant, int pattern, bool isTransparent)> rehearsed = [];

    /// <summary>Numbers of samples a pixel for which particles have been rehearsed, and portraits.</summary>
    readonly HashSet<int> samplesOfEffects = [],
        samplesOfPortraits = [];

    /// <summary>Uses the programs for all objects of a scene, as soon as it is loaded. This includes objects that are out
    /// of sight, and the light of lamps. While the world is seen, it takes several frames.</summary>
    void Rehearse(RenderScene scene, StaticBatches batches, View view, float time)
    {
        var lighting = LightingOf(scene, view) & ~Variant.Lamps;
        for (var i = 0; i < batches.Batches.Count; i++)
        {
            var batch = batches.Batches[i];
            DrawLitAndUnlit(batch.Mesh, batch.Kind, Variant.Static, batch.Pattern, isTransparent: false);
        }
        foreach (ref readonly var item in items.AsSpan(0, itemCount))
        {
            if ((view.Layers >> item.Layer & 1) == 0 || item.Texture != 0)
                continue;
            DrawLitAndUnlit(item.Mesh, item.Kind, item.Needs, item.Pattern, item.Passes == Passes.Transparent);
        }
        if (batches.Batches.Count > 0)
            RehearseLater(batches.Batches[0].Mesh);

        // Objects that appear in the course of a match.
        void RehearseLater(GpuMesh mesh)
        {
            // The scenes between the rounds have shining objects, and appear without a loading screen.
            DrawLitAndUnlit(mesh, ShaderKind.Unlit, Variant.Instanced, pattern: 0, isTransparent: false);
            DrawLitAndUnlit(mesh, ShaderKind.Unlit, Variant.Instanced, pattern: 0, isTransparent: true);

            // What heroes hold has an outline. That of the player's own hero shows through walls.
            var key = (ShaderKind.Hero, Variant.Outline, 0, false);
            if (!rehearsed.Add(key))
                return;
            foreach (var kind in new[] { Variant.Instanced, Variant.Skinned, Variant.Covering })
            {
                var outline = Variant.Outline | kind;
                Use(mesh, ShaderKind.Hero, outline);
                Gl.DepthFunc(Gl.Greater);
                Gl.DepthMask(0);
                Use(mesh, ShaderKind.Hero, outline | Variant.Through);
                Gl.DepthMask(1);
                Gl.DepthFunc(Gl.LessOrEqual);
            }
            GoOnLater(key);
        }

        void DrawLitAndUnlit(GpuMesh mesh, ShaderKind kind, Variant variant, int pattern, bool isTransparent)
        {
            var key = (kind, variant | lighting, pattern, isTransparent);
            if (!rehearsed.Add(key))
                return;
            if (isTransparent)
                BeginBlending();
            ReadOnlySpan<Variant> sights =
                isTransparent || variant.HasFlag(Variant.Skinned) ? [0] : [0, Variant.Covering];
            foreach (var sight in sights)
            {
                Use(mesh, kind, variant | lighting | sight, pattern);
                if (Settings.Level.Lamps > 0)
                    Use(mesh, kind, variant | lighting | sight | Variant.Lamps, pattern);
            }
            Gl.Disable(Gl.Blend);
            Gl.DepthMask(1);
            GoOnLater(key);
        }

        void Use(GpuMesh mesh, ShaderKind kind, Variant variant, int pattern = 0)
        {
            if (HasTimeToCompile)
                DrawNothing(mesh, Program(kind, variant, pattern), scene, view, time);
        }

        // Some of the programs may have been left out, so all are tried again in the next frame.
        void GoOnLater((ShaderKind, Variant, int, bool) key)
        {
            if (!HasTimeToCompile)
                rehearsed.Remove(key);
        }
    }

    void DrawNothing(GpuMesh mesh, ShaderProgram program, RenderScene scene, View view, float time)
    {
        Light(program.Use(), scene, view, time);
        program.Set("_ViewProjection", default(Matrix4x4)).Set("_Base", 0);
        mesh.Bind();
        Gl.DrawElements(Gl.Triangles, Math.Min(3, mesh.IndexCount), Gl.UnsignedInt, 0);
    }

    /// <summary>Uses the programs for portraits of any hero and toy, also near the flash of an effect. It does so when the
    /// first portrait is drawn behind the loading screen, since portraits have more samples a pixel than the
    /// world.</summary>
    void RehearsePortraits(RenderScene scene, View view, float time)
    {
        if (!isWorldHidden || itemCount == 0 || !samplesOfPortraits.Add(view.Surface.Samples))
            return;
        Use(ShaderKind.Hero, Variant.Instanced);
        Use(ShaderKind.Hero, Variant.Outline);
        Use(ShaderKind.Hero, Variant.Outline | Variant.Skinned);
        foreach (var kind in new[] { ShaderKind.Hero, ShaderKind.Glowing })
        foreach (var effects in new[] { Variant.Skinned, Variant.Skinned | Variant.Effects })
        {
            Use(kind, effects);
            Use(kind, effects | Variant.Lamps);
        }

        void Use(ShaderKind kind, Variant variant) =>
            DrawNothing(items[0].Mesh, Program(kind, variant), scene, view, time);
    }

    /// <summary>Draws an invisible particle of each kind, so that the first dust or spark of a match doesn't hold it up.
    /// All particles and trails share one program.</summary>
    void RehearseEffects(View view)
    {
        if (!isWorldHidden || !samplesOfEffects.Add(view.Surface.Samples))
            return;
        foreach (var glows in new[] { false, true })
        {
            Quad(view.Eye, Vector3.Zero, Vector3.Zero, color: 0, Plain);
            Flush(glows);
        }
    }
}
