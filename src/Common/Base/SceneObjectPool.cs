using Engine.Scenes;

namespace Pexa.Common.Base;

/// <summary>Reuses copies of templates, for scene objects that appear and disappear often.</summary>
public sealed class SceneObjectPool(SceneStage stage) : IDisposable
{
    readonly Dictionary<SceneObject, ObjectPool<PooledObject>> _templateToPoolMap = [];

    /// <summary>Registers a template; registering it again changes nothing. Each copy gets a component T. At most
    /// <paramref name="maxSize"/> unused copies are kept.</summary>
    public void Register<T>(SceneObject template, int maxSize)
        where T : SceneBehaviour, new()
    {
        if (_templateToPoolMap.ContainsKey(template))
            return;
        _templateToPoolMap.Add(
            template,
            new ObjectPool<PooledObject>(
                () => OnCreateInPool<T>(template),
                OnGetFromPool,
                OnReturnToPool,
                element => element.Object.Destroy(),
                maxSize
            )
        );
    }

    public T Spawn<T>(SceneObject template)
        where T : SceneBehaviour
    {
        if (!_templateToPoolMap.TryGetValue(template, out var pool))
            throw new InvalidOperationException($"{template.Name} isn't registered in the pool");
        var element = pool.Take();
        element.GiveOut(pool);
        element.TemplateName = template.Name;
        return element.Object.Get<T>()!;
    }

    /// <summary>Destroys the unused copies. Those in use stay as they are.</summary>
    public void Dispose()
    {
        foreach (var pool in _templateToPoolMap.Values)
            pool.Dispose();
        _templateToPoolMap.Clear();
    }

    PooledObject OnCreateInPool<T>(SceneObject template)
        where T : SceneBehaviour, new()
    {
        var copy = template.Copy(stage);
        if (copy.Get<T>() == null)
            copy.Add<T>();
        return copy.Add<PooledObject>();
    }

    static void OnGetFromPool(PooledObject element)
    {
        element.Object.Active = true;
        element.OnSpawned();
    }

    static void OnReturnToPool(PooledObject element)
    {
        element.OnDespawned();
        element.Object.Active = false;
    }
}
