namespace Pexa.Client.Cloth;

/// <summary>Lends the objects that stand for bones, and the colliders on them, to all who wear cloth.</summary>
public sealed class SkinPoolComponent(SceneStage stage) : IComponent, IDisposable
{
    const int MaxIdle = 256;

    readonly ObjectPool<SceneObject> _objects = new(
        () => stage.Create("Bone"),
        one => one.Active = true,
        one => one.Active = false,
        one => one.Destroy(),
        MaxIdle
    );
    readonly ObjectPool<ClothCollider> _colliders = new(
        () => stage.Create("ClothCollider").Add<ClothCollider>(),
        _ => { },
        one => one.Object.SetParent(null),
        one => one.Object.Destroy(),
        MaxIdle
    );

    public SceneObject GetSceneObject() => _objects.Take();

    public void AddSceneObject(SceneObject one)
    {
        if (!one.IsDestroyed)
            _objects.Return(one);
    }

    public ClothCollider GetCollider(SceneObject bone, ColliderData data)
    {
        var collider = _colliders.Take();
        collider.Object.SetParent(bone);
        collider.Object.Local.Position = data.Position;
        collider.Data = data;
        return collider;
    }

    public void AddCollider(ClothCollider one)
    {
        if (!one.IsDestroyed)
            _colliders.Return(one);
    }

    public void Dispose()
    {
        _colliders.Dispose();
        _objects.Dispose();
    }
}
