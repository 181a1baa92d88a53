using Engine.Injection;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

static class MenuScene
{
    /// <summary>Goes straight to the menus, past the loading screen, and gives their container with the lobby open.</summary>
    public static Container OpenMenus(this Session session)
    {
        var loader = session.Get<ISceneLoader<MetaSceneLoader.Data>>();
        loader.Load(new());
        session.Until(() => loader.Scene != null);
        return loader.Scene!.Context!.Container;
    }

    /// <summary>The values so far; the list goes on growing.</summary>
    public static List<T> Recorded<T>(this IObservable<T> stream)
    {
        var values = new List<T>();
        stream.Subscribe(values.Add);
        return values;
    }
}
