using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Injection;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Kestro.UIBlocker;
using Pexa.Common.Character.Skins;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Installers;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.Localization;

namespace Pexa.App;

/// <summary>Shows one view template, to judge it by. Saved changes of its file are seen at once.</summary>
sealed class ViewStage : IStage, IFrameStep
{
    readonly StageTools tools;
    readonly string name;
    readonly UserInterface ui;
    readonly Canvas canvas;
    readonly Container services = new("Gallery");
    ViewLibrary views;
    DateTime shownFrom;
    double checkedAt;

    public ViewStage(StageTools tools, string name)
    {
        this.tools = tools;
        this.name = name;
        World = new World("Gallery");
        ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        views = new ViewLibrary(ui, MenuServicesInstaller.ViewAssemblies);
        tools.Picture.Cameras.Add(new Camera { Background = Color.Hex("#3a4fb8"), Layers = 0 });
        canvas = ui.Stage.Create("Gallery").Add<Canvas>();
        services.Given(ui);
        services.Given(tools.Sound);
        services.Single(_ => new AnimationLibrary(tools.Content));
        services.Single(_ => new SkinContent(tools.Content));
        services
            .Install<MenuServicesInstaller>(views)
            .Install<GalleryInstaller>()
            .Start()
            .Get<AudioReadyProvider>()
            .Enable();
        services.Inject(canvas.Object.Add<BlockableGraphicRaycaster>());
        views.Create(name, ui.Stage, canvas.Object, services.Inject);
        shownFrom = LastChange();
        tools.Proofreading?.Languages = () => services.Get<ILocalizationConfigProvider>();
        tools.Host.Add(services);
        tools.Host.Add(ui);
        tools.Host.Add(this);
    }

    public World World { get; }
    public string? Result => tools.Input.WasPressed(Key.F10) ? "left" : null;

    DateTime LastChange() =>
        Directory
            .EnumerateFiles(tools.Content.PathOf("views"), "*.json", SearchOption.AllDirectories)
            .Max(File.GetLastWriteTimeUtc);

    public void Frame(in FrameTime time)
    {
        if (time.UnscaledElapsed < checkedAt + 0.5)
            return;
        checkedAt = time.UnscaledElapsed;
        if (LastChange() is var change && change == shownFrom)
            return;
        shownFrom = change;
        try
        {
            views = new ViewLibrary(ui, MenuServicesInstaller.ViewAssemblies);
            var next = views.Template(name);
            while (canvas.Object.Children.Count > 0)
                canvas.Object.Children[0].Destroy();
            next.Copy(ui.Stage, canvas.Object, services.Inject);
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
        tools.Host.Remove(services);
        ui.Dispose();
        services.Dispose();
        World.Dispose();
    }
}
