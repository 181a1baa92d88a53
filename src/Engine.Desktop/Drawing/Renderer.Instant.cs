/*
 * Draws into textures at once when asked: the view of one camera, the whole screen with its menus,
 * or a blurred copy of a texture. These draw with the time of the last frame where time matters,
 * and bind the window again at the end. WarmUp draws nothing and only requests programs before
 * they are needed.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer : IInstantDrawing
{
    /// <summary>
    /// Made on first use, and shared with the bloom of Finish.
    /// </summary>
    ShaderProgram? blur;

    /// <summary>
    /// An overlay camera doesn't clear the target, so what was there stays beneath it.
    /// </summary>
    public void Render(RenderScene scene, Camera camera, RenderTexture target)
    {
        scene.Prepare();
        DrawCamera(
            scene,
            Begin(scene, target.Height, target.Size, camera),
            camera,
            cache.SurfaceOf(target),
            target.Size,
            lastTime,
            clear: !camera.IsOverlay
        );
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
    }

    /// <summary>
    /// If no main camera has drawn, the target is cleared to black before the menus go over it.
    /// </summary>
    public void Capture(RenderScene scene, RenderTexture target, CanvasPicture? without = null)
    {
        scene.Prepare();
        var surface = cache.SurfaceOf(target);
        var main = DrawCameras(scene, Begin(scene, target.Height, scene.Screen), surface, scene.Screen, lastTime);
        surface.BindColorOnly();
        Gl.ClearColor(0, 0, 0, 1);
        if (main == null)
            Gl.Clear(Gl.ColorBit);
        canvases.DrawScreen(scene, target.Size, lastTime, ref cost, without);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
    }

    /// <summary>
    /// Each step of downsample halves the size: 1 turns 1920 x 1080 into 960 x 540. Fewer than one
    /// iteration counts as one.
    /// </summary>
    public void Blur(Texture source, RenderTexture target, int downsample = 1, float size = 3, int iterations = 2)
    {
        var width = Math.Max(1, target.Width >> downsample);
        var height = Math.Max(1, target.Height >> downsample);
        using var first = new Surface(width, height, withDepth: false);
        using var second = new Surface(width, height, withDepth: false);
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        var from = cache[source].Id;
        for (var i = 0; i < Math.Max(1, iterations); i++)
        {
            // Each iteration reaches a little further, so that no steps show.
            var reach = size * (1 + i * 0.6f) / 4;
            // The two surfaces take turns, so none is read while it is drawn into. With size 3 the
            // steps are 0.75 and then 1.2 pixels.
            BlurPass(from, first, new Vector4(reach / width, 0, 0, 0));
            BlurPass(first.Color, second, new Vector4(0, reach / height, 0, 0));
            from = second.Color;
        }
        var result = cache.SurfaceOf(target);
        // A step of zero doesn't spread anything, so this only scales the result to the target.
        BlurPass(from, result, default);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
    }

    /// <summary>
    /// The step is a share of the picture's width and height, not a number of pixels.
    /// </summary>
    void BlurPass(uint source, Surface into, Vector4 step)
    {
        into.BindColorOnly();
        (blur ??= new ShaderProgram("Blur")).Use().Set("_Picture", 0).Set("_Step", step);
        Bind(0, source);
        FullScreen();
    }

    public int WarmUp(string shader)
    {
        if (Shaders.ForMenus.Contains(shader))
            return canvases.WarmUp(shader);
        FollowKeywords();
        var kind = KindOf(shader);
        // The result is the number of variants requested, including those that existed already.
        Variant[] usual = IsHero(kind)
            ? [Variant.Instanced, Variant.Skinned, Variant.Skinned | Variant.Effects]
            : [Variant.Instanced, Variant.Static];
        foreach (var variant in usual)
            Program(kind, variant);
        return usual.Length;
    }
}
