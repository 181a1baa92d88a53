/*
 * Registers the player's social profile as a single binding in the session context.
 */
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session)]
public sealed class SocialProfileInstaller : Installer
{
    public override void InstallBindings() => Container.Single<PlayerSocialProfile>();
}
