/*
 * Binds the prestige points service eagerly in both the menu and the match context.
 */
namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Meta | Contexts.Core)]
public sealed class PrestigePointsInstaller : Installer
{
    public override void InstallBindings() => Container.Single<PrestigePointsService>().Eager();
}
