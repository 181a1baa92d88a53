namespace Pexa.Meta.Installers;

/// <summary>The textures behind dialogs last as long as the game runs.</summary>
[InstallIn(Contexts.Session)]
public sealed class ScreenshotsInstaller : Installer
{
    public override void InstallBindings() => Container.Single<RenderTextureCache>().AndSelf();
}
