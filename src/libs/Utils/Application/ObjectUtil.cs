using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Utils;

public static class ObjectUtil
{
    /// <summary>Destroys a scene object, at once or at the end of the frame. Exceptions are logged.</summary>
    public static void Destroy(SceneObject? obj, bool immediate)
    {
        if (obj is not { IsDestroyed: false })
            return;
        if (immediate || ApplicationUtils.IsCompilation)
            DestroyNow(obj);
        else
            Routines.Routiner.GoOnNextFrame(() => DestroyNow(obj));
    }

    static void DestroyNow(SceneObject obj)
    {
        try
        {
            obj.Destroy();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }
}
