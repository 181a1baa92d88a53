using Engine.Hosting;
using Engine.Scenes;
using Engine.UI;
using Pexa.Meta.Installers;

namespace Pexa.Meta.Tests;

/// <summary>The menus with the services of the kit, as the gallery has them. Keeps what is logged as a warning or an
/// error.</summary>
sealed class Kit : IDisposable
{
    readonly int _thread = Environment.CurrentManagedThreadId;

    public Kit()
    {
        Log.Written += Note;
        Menu = new Menu(services => services.Install<GalleryInstaller>());
    }

    public Menu Menu { get; }
    public List<string> Complaints { get; } = [];

    public T Get<T>() => Menu.Services.Get<T>();

    public T Show<T>(string view)
        where T : SceneBehaviour => Menu.UI.Views!.Create<T>(view, Menu.Canvas.Object, Menu.Services.Inject);

    public static List<T> All<T>(SceneObject top, bool hiddenToo = true)
        where T : class
    {
        var found = new List<T>();
        top.FindAll(found, hiddenToo);
        return found;
    }

    public void Dispose()
    {
        Log.Written -= Note;
        Menu.Dispose();
    }

    void Note(LogLine line)
    {
        if (line.Level != LogLevel.Info && Environment.CurrentManagedThreadId == _thread)
            Complaints.Add(line.Message);
    }
}
