namespace Pexa.Meta.Installers;

/// <summary>Binds the textures that are shown behind dialogs. They are kept until the game restarts.</summary>
[InstallIn(Contexts.Session)]
public sealed class ScreenshotsInstaller : Installer
{
    public override void InstallBindings() => Container.Single<RenderTextureCache>().AndSelf();
}
