using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.Installers;

/// <summary>Binds the providers of sprites, fonts and other assets.</summary>
public sealed class AssetsInstaller : Installer
{
    static readonly string[] ShaderCollections = ["Configs/shaders.asset"];

    public override void InstallBindings()
    {
        Container.Single<AddressedAssetProvider>();
        Container.Single<SpriteAtlasInfoController>().AndSelf().Eager();
        Container.Single<SpriteRepository>();
        Container.Single<ShaderWarmUpController>().With([ShaderCollections]);
        Container.Factory<SpriteAtlasHolder>();
    }
}

/// <summary>Binds asset providers for a scene. The assets that they load are released when the scene ends.</summary>
[InstallIn(Contexts.Scenes, InstallStep.Services)]
public sealed class SceneAssetsInstaller(Contexts context) : Installer
{
    public override void InstallBindings()
    {
        Container.Single<AddressedAssetProvider>();
        Container.Single<AtlasLoader>().Eager();
        if (context == Contexts.Meta)
            Container.Single<SpriteRepository>();
        if (context != Contexts.Core)
            return;
        Container.Single<SpriteRepository>().OnlyFor<PreloadedSpriteRepository>();
        Container.Single<PreloadedSpriteRepository>();
    }
}

public static class InjectionExtensions
{
    /// <summary>Binds the record in <c>content/menus/presenters</c> that has the same name as its class. It is read
    /// when it is first needed.</summary>
    public static Binding Authored<T>(this Container container)
        where T : class => container.FromAuthoredAssetByPath<T>($"Configs/Presenters/{typeof(T).Name}.asset");

    public static Binding FromAuthoredAssetByPath<T>(this Container container, string path)
        where T : class =>
        container.Single(scope =>
            scope.Get<IAssetsProvider>().LoadAsset<T>(path)
            ?? throw new ContentException($"There is no {typeof(T).Name} at {path}.")
        );
}
