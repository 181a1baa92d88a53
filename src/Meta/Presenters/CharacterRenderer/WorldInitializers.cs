namespace Pexa.Meta.CharacterRenderer;

/// <summary>Base of the classes that create and dispose the world in which a scene's renderer draws.</summary>
public abstract class CharacterRendererWorldInitializer(CharacterRendererWorldFactory factory, IWorldContainer renderer)
    : IDisposable
{
    readonly GameHost _host = GameHost.Current!;
    World? _world;

    public virtual void Dispose() => DisposeWorld();

    protected void UseNewWorld(string postFix)
    {
        DisposeWorld();
        _world = factory.Create(postFix);
        renderer.SetWorld(_world);
    }

    void DisposeWorld()
    {
        if (_world == null)
            return;
        renderer.SetWorld(null);
        _host.Remove(_world);
        _world.Dispose();
        _world = null;
    }
}

/// <summary>Creates the renderer's world for the menus, where the renderer is always on.</summary>
public sealed class MetaCharacterRendererWorldInitializer : CharacterRendererWorldInitializer
{
    public MetaCharacterRendererWorldInitializer(
        CharacterRendererWorldFactory factory,
        IWorldContainer container,
        ICharacterRenderer renderer
    )
        : base(factory, container)
    {
        UseNewWorld("_inCharacterRenderer");
        renderer.SetActive(true);
    }
}

/// <summary>
/// Creates the renderer's world for the match scene, where views switch the renderer on when they need it. Heroes on
/// cards can't live in the match's own world, since that is rolled back and replayed.
/// </summary>
public sealed class CoreCharacterRendererWorldInitializer : CharacterRendererWorldInitializer
{
    public CoreCharacterRendererWorldInitializer(CharacterRendererWorldFactory factory, IWorldContainer container)
        : base(factory, container) => UseNewWorld("_inCore");
}
