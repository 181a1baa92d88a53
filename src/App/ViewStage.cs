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
    readonly StageTools _tools;
    readonly string _name;
    readonly UserInterface _ui;
    readonly Canvas _canvas;
    readonly Container _services = new("Gallery");
    ViewLibrary _views;
    DateTime _shownFrom;
    double _checkedAt;

    public ViewStage(StageTools tools, string name)
    {
        _tools = tools;
        _name = name;
        World = new World("Gallery");
        _ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        _views = new ViewLibrary(_ui, MenuServicesInstaller.ViewAssemblies);
        tools.Picture.Cameras.Add(new Camera { Background = Color.Hex("#3a4fb8"), Layers = 0 });
        _canvas = _ui.Stage.Create("Gallery").Add<Canvas>();
        _services.Given(_ui);
        _services.Given(tools.Sound);
        _services.Single(_ => new AnimationLibrary(tools.Content));
        _services.Single(_ => new SkinContent(tools.Content));
        _services
            .Install<MenuServicesInstaller>(_views)
            .Install<GalleryInstaller>()
            .Start()
            .Get<AudioReadyProvider>()
            .Enable();
        _services.Inject(_canvas.Object.Add<BlockableGraphicRaycaster>());
        _views.Create(name, _ui.Stage, _canvas.Object, _services.Inject);
        _shownFrom = LastChange();
        tools.Proofreading?.Languages = () => _services.Get<ILocalizationConfigProvider>();
        tools.Host.Add(_services);
        tools.Host.Add(_ui);
        tools.Host.Add(this);
    }

    public World World { get; }
    public string? Result => _tools.Input.WasPressed(Key.F10) ? "left" : null;

    DateTime LastChange() =>
        Directory
            .EnumerateFiles(_tools.Content.PathOf("views"), "*.json", SearchOption.AllDirectories)
            .Max(File.GetLastWriteTimeUtc);

    public void Frame(in FrameTime time)
    {
        if (time.UnscaledElapsed < _checkedAt + 0.5)
            return;
        _checkedAt = time.UnscaledElapsed;
        if (LastChange() is var change && change == _shownFrom)
            return;
        _shownFrom = change;
        try
        {
            _views = new ViewLibrary(_ui, MenuServicesInstaller.ViewAssemblies);
            var next = _views.Template(_name);
            while (_canvas.Object.Children.Count > 0)
                _canvas.Object.Children[0].Destroy();
            next.Copy(_ui.Stage, _canvas.Object, _services.Inject);
        }
        catch (ContentException error)
        {
            Log.Error(error.Message);
        }
    }

    public void Dispose()
    {
        _tools.Host.Remove(this);
        _tools.Host.Remove(_ui);
        _tools.Host.Remove(_services);
        _ui.Dispose();
        _services.Dispose();
        World.Dispose();
    }
}
