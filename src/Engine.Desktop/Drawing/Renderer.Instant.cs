using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

public sealed unsafe partial class Renderer : IInstantDrawing
{
    ShaderProgram? blur;

    public void Render(RenderScene scene, Camera camera, RenderTexture target)
    {
        var surface = cache[target].Surface;
        DrawCamera(scene, Begin(scene, surface), camera, surface, lastTime, clear: !camera.IsOverlay);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
    }

    public void Capture(RenderScene scene, RenderTexture target, CanvasPicture? without = null)
    {
        var surface = cache[target].Surface;
        var batches = Begin(scene, surface);
        var isFirst = true;
        foreach (var camera in scene.Cameras.Where(camera => camera is { Enabled: true, Target: null }).OrderBy(camera => camera.Depth))
        {
            DrawCamera(scene, batches, camera, surface, lastTime, clear: isFirst || !camera.IsOverlay);
            isFirst = false;
        }
        surface.BindColorOnly();
        canvases.DrawScreen(scene, lastTime, ref cost, without);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
    }

    StaticBatches Begin(RenderScene scene, Surface surface)
    {
        scene.Prepare();
        if (!statics.TryGetValue(scene, out var batches)) statics[scene] = batches = new StaticBatches();
        batches.Update(scene);
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.CullFace);
        CollectInstances(scene, surface.Height);
        return batches;
    }

    public void Blur(Texture source, RenderTexture target, int downsample = 1, float size = 3, int iterations = 2)
    {
        blur ??= new ShaderProgram("Blur");
        var (width, height) = (Math.Max(1, target.Width >> downsample), Math.Max(1, target.Height >> downsample));
        using var first = new Surface(width, height, withDepth: false);
        using var second = new Surface(width, height, withDepth: false);
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        blur.Use().Set("_Picture", 0);
        var from = cache[source].Id;
        for (var i = 0; i < Math.Max(1, iterations); i++)
        {
            // Each round reaches a little further, so that no steps show.
            var reach = size * (1 + i * 0.6f) / 4;
            Pass(from, first, new Vector4(reach / width, 0, 0, 0));
            Pass(first.Color, second, new Vector4(0, reach / height, 0, 0));
            from = second.Color;
        }
        var result = cache[target].Surface;
        Pass(from, result, default);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);

        void Pass(uint picture, Surface into, Vector4 step)
        {
            into.BindColorOnly();
            blur.Set("_Step", step);
            Bind(0, picture);
            FullScreen();
        }
    }
}
