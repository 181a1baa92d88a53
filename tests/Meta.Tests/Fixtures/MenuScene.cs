using Engine.Injection;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

static class MenuScene
{
    /// <summary>Loads the menus without the loading screen, and returns their container once the lobby is
    /// open.</summary>
    public static Container OpenMenus(this Session session)
    {
        var loader = session.Get<ISceneLoader<MetaSceneLoader.Data>>();
        var left = loader.Scene;
        loader.Load(new());
        session.Until(() => loader.Scene != null && loader.Scene != left);
        return loader.Scene!.Context!.Container;
    }

    /// <summary>Returns a list that holds all values of the stream, and grows with each new one.</summary>
    public static List<T> Recorded<T>(this IObservable<T> stream)
    {
        var values = new List<T>();
        stream.Subscribe(values.Add);
        return values;
    }
}
