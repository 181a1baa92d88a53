/*
 * Registers, for the session, the preloader with its views and the loaders that move between
 * scenes.
 */
namespace Pexa.Meta.Installers;

/// <summary>Binds the loaders of scenes, and the loading screen.</summary>
[InstallIn(Contexts.Session)]
public sealed class SceneLoadersInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<PreloaderPresentationModelFactory>();
        Container.Single<PreloaderProvider>();
        // The controls are bound as factories and the holder as a single instance. Each is tied to
        // its view by path, so a view that moves needs the same change here.
        Container.Factory<PreloaderControl>().OnView("loading/Preloader");
        Container.Factory<SelectLevelPreloaderControl>().OnView("loading/SelectLevel");
        Container.Single<PreloaderHolder>().OnView("loading/Holder");

        Container.Single<SceneHistoryHolder>().AndSelf();
        Container.Single<ContentSceneSwitcher>().AndSelf();
        Container.Single<EnterPointSceneLoader>();
        Container.Single<MetaSceneLoader>();
        Container.Single<CoreSceneLoader>();
        Container.Single<DebugMatchmakingSceneLoader>();
        Container.Single<MenuMusic>().Eager();
    }
}
