/*
 * Registers the loading steps that lead from the start of the game to the menus, along with their
 * navigator, the downloadable content and the early building of the lobby. SessionOptions decide
 * whether the connection and bundle steps are real or dummies.
 */
namespace Pexa.Meta.Installers;

/// <summary>Binds the steps from the start of the game to the menus. They begin when everything else in the scene is
/// ready.</summary>
[InstallIn(Contexts.EnterPoint, InstallStep.Last)]
public sealed class EnterPointSceneInstaller(SessionOptions options) : Installer
{
    public override void InstallBindings()
    {
        // Also bound as IDisposable, so that it is disposed of with the scene.
        Container
            .Single(scene =>
                scene.Make<DownloadableContent>(new HttpClient(), Path.Combine(DataFolder.Path, "content-cache"))
            )
            .And<IDisposable>();
        Container.Single<UsernameEnterWindowProvider>();

        Container.Single<ShowPreloaderLoadingNavigatorStep>().AsSelf();
        Container.Single<PolicyLoadingNavigatorStep>();
        Container.Single<RequestATTAuthorizationNavigatorStep>();
        // Both branches bind the same two stages, connection and bundle, so a stage added to one
        // needs a counterpart in the other.
        if (options.SkipsMeta)
        {
            Container.Single<DummyStartConnectionToServerLoadingNavigatorStep>();
            Container.Single<DummyLoadBundleStep>();
        }
        else
        {
            Container.Single<StartConnectionToServerLoadingNavigatorStep>();
            Container.Single<LoadBundleNavigatorStep>();
        }
        Container.Single<InitAudioNavigatorStep>().AsSelf();
        Container.Single<WarmUpShaderStep>().AsSelf();
        // Registered under its base class, which is the type to ask for.
        Container.Single<LoadMetaSceneLoadingNavigatorStep>().As<BaseLoadSceneLoadingNavigatorStep>();
        Container.Single<EnterPointLoadingNavigator>();
        Container.Single<LobbyHeadStart>();
    }
}
