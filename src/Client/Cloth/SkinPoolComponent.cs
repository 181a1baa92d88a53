/*
 * Lends out bone objects and colliders and takes them back, so that changing skins doesn't create
 * new scene objects each time. SkinProvider borrows both kinds and must return what it took.
 */
namespace Pexa.Client.Cloth;

/// <summary>Singleton with pools of the scene objects that follow bones and of the colliders on them.</summary>
public sealed class SkinPoolComponent(SceneStage stage) : IComponent, IDisposable
{
    const int MaxIdle = 256;

    readonly ObjectPool<SceneObject> _objects = new(
        () => stage.Create("Bone"),
        item => item.Active = true,
        item => item.Active = false,
        item => item.Destroy(),
        MaxIdle
    );
    readonly ObjectPool<ClothCollider> _colliders = new(
        () => stage.Create("ClothCollider").Add<ClothCollider>(),
        _ => { },
        collider => collider.Object.SetParent(null),
        collider => collider.Object.Destroy(),
        MaxIdle
    );

    public SceneObject GetSceneObject() => _objects.Take();

    public void AddSceneObject(SceneObject item)
    {
        // A destroyed object must not go back, or the pool could hand it out again.
        if (!item.IsDestroyed)
            _objects.Return(item);
    }

    public ClothCollider GetCollider(SceneObject bone, ColliderData data)
    {
        var collider = _colliders.Take();
        collider.Object.SetParent(bone);
        collider.Object.Local.Position = data.Position;
        // The data object is shared with the cloth table and with other colliders, so it must not
        // be changed through one of them.
        collider.Data = data;
        return collider;
    }

    public void AddCollider(ClothCollider collider)
    {
        if (!collider.IsDestroyed)
            _colliders.Return(collider);
    }

    public void Dispose()
    {
        _colliders.Dispose();
        _objects.Dispose();
    }
}
