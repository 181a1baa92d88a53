/*
 * Registers what the features share from the host, the engine and the platform, such as the app,
 * animations, skins and the list of maps. Objects that need the content folder are created by
 * lambdas, so the folder is read only when they are resolved.
 */
using Engine.Animation;
using Engine.Entities;
using Kestro.GamingService;
using Kestro.Logs;
using Kestro.Networking.Proto;
using Kestro.Utils;
using Kestro.WebRequest;
using Pexa.Common.Character.Skins;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.Platform.Sharing;
using Quorl;

namespace Pexa.Meta.Installers;

/// <summary>Binds services of the platform and the engine that all features use.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
sealed class PexaGameInstaller(GameHost host, ContentFolder content) : Installer
{
    public override void InstallBindings()
    {
        Container.Given(host.App);
        // The holder is added to the scene object instead of being constructed by the container.
        // Eager makes this happen at the start.
        Container
            .Single(c => c.Get<SceneObject>().Add<ApplicationEventsHolder>())
            .As<IApplicationEventsHolder>()
            .Eager();
        Container.Single<KestroWebHelper>();
        Container.Single<ContextDisposeBroadcaster>().AndSelf();
        Container.Single<MemoryLogBuilder>();
        Container.Single<SleepBlocker>();
        Container.Single<NativeShareAdapter>();
        // Users ask for the base type DeviceInfoLogger and get the derived logger.
        Container.Single<DeviceInfoLogger>(_ => new PexaDeviceInfoLogger());
        Container.Single<AccountUpdater>();
        Container.Single(_ => new AnimationLibrary(content));
        Container.Single(_ => new SkinContent(content));
        Container.Single(_ => new MetaMapConfig(content.Names("levels", "*.json").Select(MapOf)));

        Container.Given(new GamingSettingsInfo());
        Container.Single<PexaGamingServiceHandler>();
    }

    /// <summary>Returns the id of a map for the rules, which is the name of its file.</summary>
    static MetaMapConfig.SceneHashToId MapOf(string file)
    {
        // Folder and extension are dropped before the hash is taken, so "levels/arena.json" gives
        // the hash of "arena" together with that name. Renaming a level file therefore changes its
        // id.
        var name = Path.GetFileNameWithoutExtension(file);
        return new(new(Hash128.Of(name)), name);
    }
}
