/*
 * Sets a layer on an object and, by recursion through Children, on its descendants.
 */
using Engine.Scenes;

namespace Pexa.Utils.Extensions;

public static class SceneObjectExtension
{
    public static void SetLayerRecursively(this SceneObject obj, int layer)
    {
        obj.Layer = layer;
        foreach (var child in obj.Children)
            child.SetLayerRecursively(layer);
    }
}
