using Engine.Animation;
using Engine.Injection;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Kestro.UIBlocker;
using Pexa.Common.Character.Skins;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Installers;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.Localization;

namespace Pexa.App;

/// <summary>Shows views of the menus without a session. It needs no servers, and saves nothing.</summary>
sealed class ViewScreen : IDisposable
{
    readonly StageTools _tools;
    readonly Camera _camera = new() { Background = Color.Hex("#3a4fb8"), Layers = 0 };
    readonly UserInterface _ui;
    readonly Container _services = new("Gallery");

    public ViewScreen(StageTools tools)
    {
        _tools = tools;
        _ui = new UserInterface(tools.Picture, tools.Input, tools.Content);
        tools.Picture.Cameras.Add(_camera);
        Root = _ui.Stage.Create("Gallery");
        Root.Add<Canvas>();
        _services.Given(_ui);
        _services.Given(tools.Sound);
        _services.Single(_ => new AnimationLibrary(tools.Content));
        _services.Single(_ => new SkinContent(tools.Content));
        _services
            .Install<MenuServicesInstaller>(NewViews())
            .Install<GalleryInstaller>()
            .Start()
            .Get<AudioReadyProvider>()
            .Enable();
        _services.Inject(Root.Add<BlockableGraphicRaycaster>());
        tools.Proofreading?.Languages = () => _services.Get<ILocalizationConfigProvider>();
        tools.Host.Add(_services);
        tools.Host.Add(_ui);
    }

    /// <summary>The object that holds the views.</summary>
    public SceneObject Root { get; }

    /// <summary>Shows a view, read anew from its file, in place of the previous one.</summary>
    public SceneObject Show(string name)
    {
        var template = NewViews().Template(name);
        while (Root.Children.Count > 0)
            Root.Children[0].Destroy();
        return template.Copy(_ui.Stage, Root, _services.Inject);
    }

    ViewLibrary NewViews() => new(_ui, MenuServicesInstaller.ViewAssemblies);

    public void Dispose()
    {
        _tools.Host.Remove(_ui);
        _tools.Host.Remove(_services);
        _ui.Dispose();
        _services.Dispose();
        _tools.Picture.Cameras.Remove(_camera);
    }
}
