namespace Pexa.Meta.Installers;

/// <summary>Binds models that several screens share and that show the player.</summary>
[InstallIn(Contexts.Session)]
public sealed class PlayerModelsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<SocialProfileDataProvider>();
        Container.Single<ProfileElementsFactory>();
        Container.Single<UserInfoPresentationModelFactory>();
        Container.Single<AvatarChangeLogger>();
        Container.Single<HeroRendererParamsFactory>();
    }
}
