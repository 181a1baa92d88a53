using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;

namespace Pexa.App;

/// <summary>Takes the place of the window in a run without one. It only gives the picture its size.</summary>
sealed class UnseenWindow(RenderScene picture, (int Width, int Height) size) : IGameWindow
{
    public (int Width, int Height) ScreenSize => (1920, 1080);
    public IReadOnlyList<(int Width, int Height)> ScreenSizes => [];
    public (int Width, int Height) FirstSize => size;
    public WindowMode FirstMode => WindowMode.Window;

    public void Show(WindowMode mode, int width, int height) =>
        picture.Screen =
            mode == WindowMode.Borderless
                ? new Vector2(ScreenSize.Width, ScreenSize.Height)
                : new Vector2(width, height);

    public void WaitForScreen(bool waits) { }
}
