/*
 * Brings the drawn world into the window and applies the screen effects. Finish first gathers the
 * wanted effects as flags. Contact shadows and bloom are drawn beforehand into smaller surfaces
 * kept in fields, and one full-screen pass then combines these with the picture. The program of
 * that pass is built for exactly the chosen flags and kept for later frames.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer
{
    [Flags]
    enum Finishing
    {
        Edges = 1,
        Contact = 2,
        Bloom = 4,
        Balance = 8,
        Ranges = 16,
        Curve = 32,
    }

    /// <summary>
    /// The key is the whole combination of flags, not a single one. Zero is a valid key too, and
    /// stands for a plain copy.
    /// </summary>
    readonly Dictionary<Finishing, ShaderProgram> finishes = [];
    readonly ShaderProgram occlusion = new("Occlusion"),
        soften = new("Soften");
    ShaderProgram? glare;
    Surface? covered,
        softened,
        bright,
        spread;

    /// <summary>Copies the picture of the world into the window, with all effects of the settings.</summary>
    void Finish(Camera? main, int width, int height)
    {
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        // A camera that sees no layer only gives the menus their background, which needs no effects.
        var wanted =
            main is null
            || cameras.TrueForAll(static camera =>
                camera.Target != null || camera is { Layers: 0, Background: not null }
            )
                ? 0
                : FinishingFor(main);
        // Both helper passes bind surfaces of their own, so they have to run before the window is
        // bound below.
        if (wanted.HasFlag(Finishing.Contact))
            DrawContactShadows(main!, picture!, (float)height / width);
        if (wanted.HasFlag(Finishing.Bloom))
            DrawBloom(picture!);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.Viewport(0, 0, width, height);
        // Without a main camera no flag is set and the picture isn't read, so the window just
        // becomes black.
        if (main == null)
        {
            Gl.ClearColor(0, 0, 0, 1);
            Gl.Clear(Gl.ColorBit);
            return;
        }
        // The names of the flags are handed to the shader in capitals, so renaming a flag changes
        // the shader's input. Edges and Bloom, for example, make the key 5 and give EDGES and
        // BLOOM.
        if (!finishes.TryGetValue(wanted, out var program))
            finishes[wanted] = program = new ShaderProgram(
                "Finish",
                [
                    .. Enum.GetValues<Finishing>()
                        .Where(flag => wanted.HasFlag(flag))
                        .Select(flag => flag.ToString().ToUpperInvariant()),
                ]
            );
        var ranges = Settings.ToneRanges;
        var curve = Settings.LiftGammaGain;
        // Gamma is held at 0.01 or more before the division, so no part of _Power exceeds 100.
        program
            .Use()
            .Set("_Picture", 0)
            .Set("_Covered", 1)
            .Set("_Glare", 2)
            .Set("_Once", 1)
            .Set("_Size", Pixel(picture!))
            .Set("_Bloom", Settings.Bloom.Strength)
            .Set("_Balance", Settings.WhiteBalance.Factors)
            .Set("_Shadows", ranges.Shadows)
            .Set("_Midtones", ranges.Midtones)
            .Set("_Highlights", ranges.Highlights)
            .Set("_Lift", curve.Lift)
            .Set("_Power", Vector3.One / Vector3.Max(curve.Gamma, new Vector3(0.01f)))
            .Set("_Gain", curve.Gain);
        if (wanted.HasFlag(Finishing.Bloom))
            Bind(2, bright!.Color);
        if (wanted.HasFlag(Finishing.Contact))
            Bind(1, softened!.Color);
        Bind(0, picture!.Color);
        FullScreen();
    }

    /// <summary>
    /// Contact shadows need a plain perspective camera, because DrawContactShadows derives its
    /// scale from the field of view.
    /// </summary>
    Finishing FinishingFor(Camera main) =>
        (Settings.Samples < 2 ? Finishing.Edges : 0)
        | (Settings.AmbientOcclusion && main is { Projection: null, OrthographicSize: <= 0 } ? Finishing.Contact : 0)
        | (Settings.Bloom.Active ? Finishing.Bloom : 0)
        | (Settings.WhiteBalance.Active ? Finishing.Balance : 0)
        | (Settings.ToneRanges.Active ? Finishing.Ranges : 0)
        | (Settings.LiftGammaGain.Active ? Finishing.Curve : 0);

    void DrawContactShadows(Camera main, Surface world, float tallness)
    {
        Fit(ref covered, world.Width / 2, world.Height / 2).BindColorOnly();
        // Half the field of view in radians is degrees * π / 360. With 60 degrees the tangent is
        // 0.577 and the scale 0.866.
        var scale = 0.5f / MathF.Tan(main.FieldOfView * MathF.PI / 360);
        occlusion
            .Use()
            .Set("_Depth", 0)
            .Set("_Once", 1)
            .Set("_Planes", new Vector4(main.Near, main.Far, scale, tallness))
            .Set("_Size", Pixel(world));
        Bind(0, world.Depth);
        FullScreen();
        Fit(ref softened, covered.Width, covered.Height).BindColorOnly();
        soften.Use().Set("_Covered", 0).Set("_Size", Pixel(covered));
        Bind(0, covered.Color);
        FullScreen();
    }

    /// <summary>Draws a small, blurred picture of everything bright into <see cref="bright"/>.</summary>
    void DrawBloom(Surface world)
    {
        Fit(ref spread, world.Width / 4, world.Height / 4);
        Fit(ref bright, spread.Width, spread.Height).BindColorOnly();
        (glare ??= new ShaderProgram("Glare"))
            .Use()
            .Set("_Picture", 0)
            .Set("_Size", Pixel(world))
            .Set("_Threshold", Settings.Bloom.Threshold);
        Bind(0, world.Color);
        FullScreen();
        const float reach = 0.009f;
        // The horizontal step is scaled by height / width, so that the blur reaches equally far
        // both ways: at 1920 x 1080, 0.009 becomes 0.0051 of the width, about 9.7 pixels, as many
        // as 0.009 of the height. The second pass returns to bright, which Finish binds.
        BlurPass(bright.Color, spread, new Vector4(reach * world.Height / world.Width, 0, 0, 0));
        BlurPass(spread.Color, bright, new Vector4(0, reach, 0, 0));
    }

    static Vector4 Pixel(Surface surface) => new(1f / surface.Width, 1f / surface.Height, 0, 0);
}
