namespace Pexa.Meta.CharacterRenderer;

/// <summary>Owns the world that a scene's renderer draws in.</summary>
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

/// <summary>In the menus the renderer is always on.</summary>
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

/// <summary>In the match scene the views switch the renderer on when they need it. It has a world of its own there too: the match's
/// world is rolled back and replayed, which a hero on a card must not be.</summary>
public sealed class CoreCharacterRendererWorldInitializer : CharacterRendererWorldInitializer
{
    public CoreCharacterRendererWorldInitializer(CharacterRendererWorldFactory factory, IWorldContainer container)
        : base(factory, container) => UseNewWorld("_inCore");
}
