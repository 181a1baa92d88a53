/*
 * Holds one manager object per thread on a lasting stage, with a set of the objects registered
 * there. Adding an object moves it under the manager or onto that stage, and removing it also
 * destroys it. The manager is created on first use, and Clear destroys it along with its
 * registered objects.
 */
using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Utils;

/// <summary>Keeps scene objects when the scene changes, either as children of this object or beside it.</summary>
public sealed class StaticObjectsManager : SceneBehaviour
{
    [ThreadStatic]
    static StaticObjectsManager? _instance;
    readonly HashSet<SceneObject> _staticObjects = [];

    /// <summary>
    /// Replaces a manager that has been destroyed, and the new one starts with an empty set.
    /// </summary>
    public static StaticObjectsManager instance =>
        _instance is { IsDestroyed: false } live
            ? live
            : _instance = LastingStage.Of(GameHost.Current!).Create("STATIC_OBJECTS").Add<StaticObjectsManager>();

    /// <summary>Keeps an object when the scene changes. A parented object is destroyed together with the
    /// manager.</summary>
    public static void AddObject(SceneObject? obj, bool parented)
    {
        if (obj == null || !instance._staticObjects.Add(obj))
            return;
        if (parented)
            obj.SetParent(instance.Object);
        else
            instance.Stage.Adopt(obj);
        if (!obj.Name.StartsWith('_'))
            obj.Name = "_" + obj.Name;
    }

    public static T AddObject<T>(string name, bool parented)
        where T : SceneBehaviour, new()
    {
        var obj = LastingStage.Of(GameHost.Current!).Create(name);
        var component = obj.Add<T>();
        AddObject(obj, parented);
        return component;
    }

    public static void RemoveObject(SceneObject obj)
    {
        if (instance._staticObjects.Remove(obj))
            Destroy(obj);
    }

    public static void Destroy(SceneObject? obj) => ObjectUtil.Destroy(obj, true);

    public static void Clear()
    {
        if (_instance == null)
            return;
        // Loops over a copy, because destroying an object may run code that calls RemoveObject and
        // changes the set.
        foreach (var obj in _instance._staticObjects.ToArray())
            Destroy(obj);
        _instance.Object.Destroy();
        _instance = null;
    }
}
