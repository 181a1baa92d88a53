/*
 * Gets or attaches behaviours of scene objects and copies templates, where copying a behaviour
 * means copying its whole object and then picking the counterpart from the copy.
 */
using Engine.Scenes;

namespace Kestro.Utils;

public static class SceneObjectExtensions
{
    public static T GetOrAddComponent<T>(this SceneObject obj)
        where T : SceneBehaviour, new() => obj.Get<T>() ?? obj.Add<T>();

    public static SceneBehaviour GetOrAddComponent(this SceneObject obj, Type type) => obj.Get(type) ?? obj.Add(type);

    public static T? GetOrAddComponent<T>(this SceneObject obj, Type type)
        where T : class => obj.GetOrAddComponent(type) as T;

    /// <summary>Copies a scene object under a parent, or to the top of the stage, without "(Clone)" in its
    /// name.</summary>
    public static SceneObject InstantiateWithCleanName(
        this SceneObject template,
        SceneStage stage,
        SceneObject? parent = null
    )
    {
        var copy = template.Copy(stage, parent);
        copy.Name = copy.Name.Replace("(Clone)", "");
        return copy;
    }

    /// <summary>
    /// Takes the behaviour at the index that the template has on its own object, so two behaviours
    /// of one type aren't mixed up. This needs the copy to list its behaviours in the same order.
    /// </summary>
    public static T InstantiateWithCleanName<T>(this T template, SceneStage stage)
        where T : SceneBehaviour =>
        (T)template.Object.InstantiateWithCleanName(stage).Behaviours[template.Object.Behaviours.IndexOf(template)];

    static int IndexOf<T>(this IReadOnlyList<T> list, T item)
    {
        for (var i = 0; i < list.Count; i++)
            if (Equals(list[i], item))
                return i;
        return -1;
    }
}
