using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Utils;

public static class ObjectUtil
{
    /// <summary>At once, or at the end of this frame where frames are run. Errors are logged.</summary>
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
