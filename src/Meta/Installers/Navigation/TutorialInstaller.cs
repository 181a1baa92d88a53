/*
 * Binds the context, progress, premade conditions and provider of the tutorial as single instances
 * of the menu context.
 */
namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Meta)]
public sealed class TutorialInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<MetaTutorialContext>();
        Container.Single<MetaTutorialProgressProvider>();
        Container.Single<MetaTutorialPremadeConditionsProvider>();
        Container.Single<MetaTutorialProvider>();
    }
}
