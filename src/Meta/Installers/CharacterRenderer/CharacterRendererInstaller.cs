using Engine.UI;
using Pexa.Client;
using Pexa.Meta.CharacterRenderer;
using Renderer = Pexa.Meta.CharacterRenderer.CharacterRenderer;

namespace Pexa.Meta.Installers;

/// <summary>Binds the 3D models of heroes and toys, and the pictures that are rendered of them.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
public sealed class ModelsInstaller(UserInterface ui) : Installer
{
    public override void InstallBindings()
    {
        var source = new MatchContentSource(ui.Content, isDrawn: ui.Picture.Instant != null);
        source.Read();
        Container.Given(source);
        Container.Single<ModelPictures>().Eager();
        Container.Authored<MetaHeroRenderSettings>();
    }
}

[InstallIn(Contexts.Meta | Contexts.Core | Contexts.Matchmaking)]
public sealed class CharacterRendererInstaller(Contexts context) : Installer
{
    public override void InstallBindings()
    {
        Container.Single<Renderer>().With(new CharacterDiffRendererSettings());
        Container.Single<CharacterRendererWorldFactory>().AsSelf();
        if (context == Contexts.Core)
            Container.Single<CoreCharacterRendererWorldInitializer>().Eager();
        else
            Container.Single<MetaCharacterRendererWorldInitializer>().Eager();
    }
}
