using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;

namespace Pexa.App;

/// <summary>Takes the place of the window in a run without one. It only gives the picture its size.</summary>
sealed class UnseenWindow(RenderScene picture, (int Width, int Height) size) : IGameWindow
{
    public (int Width, int Height) ScreenSize => (1920, 1080);
    public IReadOnlyList<(int Width, int Height)> ScreenSizes => [];
    public WindowShape FirstShape { get; } = new(WindowMode.Window, size.Width, size.Height);
    public WindowShape Shape { get; private set; } = new(WindowMode.Window, size.Width, size.Height);

    public void Show(WindowShape shape)
    {
        Shape = shape;
        picture.Screen =
            shape.Width > 0 ? new Vector2(shape.Width, shape.Height) : new Vector2(ScreenSize.Width, ScreenSize.Height);
    }

    public void WaitForScreen(bool waits) { }
}
