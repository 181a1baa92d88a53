using System.Reflection;
using Engine.Input;
using Engine.UI;
using Kestro.UIBlocker;
using Pexa.Client.Input;
using Pexa.Common.Interface.ExtendedUIElements;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.Presenters;
using Pexa.Meta.Prompts;

namespace Pexa.Meta.Installers;

/// <summary>Binds the services that any view of the menus may use: assets, blocks, keys, reminders and sounds. The
/// container must already have a <see cref="UserInterface"/>, its views and a sound mixer.</summary>
public sealed class MenuServicesInstaller(UserInterface ui, ViewLibrary views) : Installer
{
    /// <summary>The assemblies with the behaviours that views may name.</summary>
    public static Assembly[] ViewAssemblies =>
        [
            typeof(UIElementBase).Assembly,
            typeof(PoolableObject).Assembly,
            typeof(UIBlockData).Assembly,
            typeof(SlideToggle).Assembly,
            typeof(Kestro.DevConsole.KestroConsole).Assembly,
            typeof(ContextInstaller).Assembly,
            typeof(Client.CoreMatchScene).Assembly,
        ];

    public override void InstallBindings()
    {
        var assets = new AssetCatalog(
            ui,
            views,
            ("Assets/", ""),
            ("Pexa/", ""),
            ("MetaContent/", ""),
            ("Configs/", "menus/")
        );
        Container.Given(assets);
        Container.Given(ui.Stage);
        Container.Given(ui.Devices);
        Container.Given<TemplateSource>((_, path) => assets.Load<SceneObject>(path));
        Container.Install<AssetsInstaller>();
        Container.Install(new MenuConfigsInstaller(ui.Content));

        Container.Given(PexaUIBlockerDataProvider.NewQueues());
        Container.Single<PexaUIBlockerDataProvider>();
        Container.Single<NavigationTransitionUIBlocker>();
        Container.Single<NavigationTransitionUIBlockerManager>();

        Container.Single<MenuControls>().AndSelf();
        Container.Single(container => container.Get<MenuControls>().Controls);
        Container.Single<CommonInputProvider>();
        Container.Single<InputDeviceDetector>();
        Container.Single<CursorService>().AndSelf();
        Container.Single<YarvikVirtualDevice>();
        Container.Install<MultiplatformInstaller>();
        Container.Single<StickFocusGuard>();

        Container.Single(_ => new Notifications(GameHost.Current!.App)).And<ITickable>();
        Container.Single<AudioReadyProvider>();
        Container.Single<MetaAudioPlayer>();
    }

    /// <summary>The game's controls, with those action maps enabled that the menus use. It updates them in each
    /// frame.</summary>
    sealed class MenuControls(InputDevices devices) : IInitializable, ITickable
    {
        public PexaInputControls Controls { get; } = new(devices);

        public void Initialize()
        {
            Controls.UI.Enable();
            Controls.Debug.Enable();
        }

        public void Tick() => Controls.asset.Frame(GameHost.Current!.Time);
    }
}
