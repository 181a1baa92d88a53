using System.Numerics;
using System.Reflection;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Pexa.Common.Match;

namespace Pexa.App;

/// <summary>Walks through a level without a hero: W A S D, Q and E to fly, the mouse to look, Shift to hurry.</summary>
sealed class ShowcaseStage : IStage, IFrameStep
{
    readonly StageTools tools;
    readonly Camera camera = new() { Position = new Vector3(0, 6, -16), FieldOfView = 55 };
    Vector2 look = new(0, 12);

    public ShowcaseStage(StageTools tools, string level)
    {
        this.tools = tools;
        World = new World("Showcase");
        World.AddSystems(World.FindSystems(tools.HasScreen ? WorldKind.Local | WorldKind.Presentation : WorldKind.Local, typeof(World).Assembly));
        World.Create(new RenderSceneLink(tools.Picture));
        new MatchContent(tools.Content).Scenes.Fill(World, World.Create(), $"levels/{level}.json");
        tools.Picture.Cameras.Add(camera);
        tools.Host.Add(World);
        tools.Host.Add(this);
    }

    public World World { get; }
    public string? Result => tools.Input.IsDown(Key.Escape) ? "left" : null;

    public void Frame(in FrameTime time)
    {
        var input = tools.Input;
        input.CapturesMouse = input.IsDown(MouseButton.Right);
        if (input.CapturesMouse || tools.Options.Input != null) look += input.MouseDelta * new Vector2(0.15f, -0.15f);
        camera.Rotation = Quaternion.CreateFromYawPitchRoll(look.X * MathF.PI / 180, Math.Clamp(look.Y, -89, 89) * MathF.PI / 180, 0);
        var way = camera.Right * Axis(Key.D, Key.A) + camera.Forward * Axis(Key.W, Key.S) + Vector3.UnitY * Axis(Key.E, Key.Q);
        camera.Position += way * (time.UnscaledDelta * (input.IsDown(Key.LeftShift) ? 24 : 8));

        float Axis(Key more, Key less) => (input.IsDown(more) ? 1 : 0) - (input.IsDown(less) ? 1 : 0);
    }

    public void Dispose()
    {
        tools.Picture.Cameras.Remove(camera);
        tools.Host.Remove(this);
        tools.Host.Remove(World);
        World.Dispose();
    }
}
