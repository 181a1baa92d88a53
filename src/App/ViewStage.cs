using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Pexa.Common.Interface.ExtendedUIElements;

namespace Pexa.App;

/// <summary>Shows one view template, to judge it by. Saved changes of its file are seen at once.</summary>
sealed class ViewStage : IStage, IFrameStep
{
    readonly StageTools tools;
    readonly string name;
    readonly UserInterface ui;
    readonly Canvas canvas;
    ViewLibrary views;
    DateTime shownFrom;
    double checkedAt;

    public ViewStage(StageTools tools, string name)
    {
        (this.tools, this.name) = (tools, name);
        World = new World("Gallery");
        ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        views = new ViewLibrary(ui, typeof(ViewStage).Assembly, typeof(SlideToggle).Assembly);
        if (name == "list") throw new ContentException($"The views are: {string.Join(", ", views.Names)}");
        tools.Picture.Cameras.Add(new Camera { Background = Color.Hex("#3a4fb8"), Layers = 0 });
        canvas = ui.Stage.Create("Gallery").Add<Canvas>();
        views.Create(name, ui.Stage, canvas.Object);
        shownFrom = LastChange();
        tools.Host.Add(ui);
        tools.Host.Add(this);
    }

    public World World { get; }
    public string? Result => tools.Input.WasPressed(Key.F10) ? "left" : null;

    DateTime LastChange() => Directory.EnumerateFiles(tools.Content.PathOf("views"), "*.json", SearchOption.AllDirectories).Max(File.GetLastWriteTimeUtc);

    public void Frame(in FrameTime time)
    {
        if (time.UnscaledElapsed < checkedAt + 0.5 || LastChange() is var change && change == shownFrom) return;
        (checkedAt, shownFrom) = (time.UnscaledElapsed, change);
        try
        {
            views = new ViewLibrary(ui, typeof(ViewStage).Assembly, typeof(SlideToggle).Assembly);
            var next = views.Template(name);
            while (canvas.Object.Children.Count > 0) canvas.Object.Children[0].Destroy();
            next.Copy(ui.Stage, canvas.Object);
        }
        catch (ContentException error)
        {
            Log.Error(error.Message);
        }
    }

    public void Dispose()
    {
        tools.Host.Remove(this);
        tools.Host.Remove(ui);
        ui.Dispose();
        World.Dispose();
    }
}
