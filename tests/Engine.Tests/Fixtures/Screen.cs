using System.Numerics;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Engine.Tests;

/// <summary>A screen of 1000 by 500 pixels with a mouse. One pixel is one point of the layout.</summary>
sealed class Screen : IDisposable
{
    long frame;

    public Screen()
    {
        Content = ContentFolder.Find();
        UI = new UserInterface(new RenderScene { Screen = new Vector2(1000, 500) }, Devices, Content);
        UI.Stage.Strict = true;
        Canvas = UI.Stage.Create("Canvas").Add<Canvas>();
        Canvas.ReferenceSize = new Vector2(1000, 500);
        Frame();
    }

    public ContentFolder Content { get; }
    public InputDevices Devices { get; } = new();
    public UserInterface UI { get; }
    public Canvas Canvas { get; }

    public RectTransform Add(string name, Vector2 size, SceneObject? parent = null)
    {
        var rect = UI.Stage.Create(name, parent ?? Canvas.Object).Add<RectTransform>();
        rect.SizeDelta = size;
        return rect;
    }

    public void Frame(int count = 1)
    {
        for (; count > 0; count--)
        {
            Devices.Announce();
            UI.Frame(new FrameTime(++frame, frame / 60.0, 1 / 60f, frame / 60.0, 1 / 60f));
            Devices.NextFrame();
        }
    }

    /// <summary>Moves the mouse, and presses or releases its button. The position counts from the middle of the screen
    /// to the right and up.</summary>
    public void Point(float x, float y, bool down = false)
    {
        Devices.MousePosition = new Vector2(500 + x, 250 - y);
        Devices.Set(MouseButton.Left, down);
        Frame();
    }

    public void Click(float x, float y)
    {
        Point(x, y);
        Point(x, y, down: true);
        Point(x, y);
    }

    public void Dispose() => UI.Dispose();
}
