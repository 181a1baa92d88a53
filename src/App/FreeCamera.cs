/*
 * Flies a camera through the picture by keyboard and mouse. The constructor adds the camera to the
 * picture and this object to the host, and Dispose takes both away again. On each frame it first
 * turns the camera and then moves it, so that the step follows the new view, and last writes the
 * key help on the overlay.
 */
using System.Numerics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;

namespace Pexa.App;

/// <summary>Camera that flies through a scene: W A S D, Q and E for down and up, Shift to hurry. The mouse turns it
/// while its right button is down.</summary>
sealed class FreeCamera : IFrameStep, IDisposable
{
    readonly StageTools _tools;
    readonly Camera _camera = new() { Position = new Vector3(0, 6, -16), FieldOfView = 55 };
    /// <summary>
    /// Yaw and pitch in degrees. They are turned into radians only where the rotation is built.
    /// </summary>
    Vector2 _look = new(0, 12);

    public FreeCamera(StageTools tools)
    {
        _tools = tools;
        tools.Picture.Cameras.Add(_camera);
        tools.Host.Add(this);
    }

    public void Frame(in FrameTime time)
    {
        var input = _tools.Input;
        input.CapturesMouse = input.IsDown(MouseButton.Right);
        // With Options.Input set, the mouse turns the view without its button. A movement of 100
        // turns it by 15 degrees.
        if (input.CapturesMouse || _tools.Options.Input != null)
            _look += input.MouseDelta * new Vector2(0.15f, -0.15f);
        _camera.Rotation = Quaternion.CreateFromYawPitchRoll(
            _look.X * MathF.PI / 180,
            Math.Clamp(_look.Y, -89, 89) * MathF.PI / 180,
            0
        );
        // E and Q move along the world's vertical, wherever the camera looks.
        var direction =
            _camera.Right * Axis(Key.D, Key.A)
            + _camera.Forward * Axis(Key.W, Key.S)
            + Vector3.UnitY * Axis(Key.E, Key.Q);
        // Unscaled time keeps the flight at 8 units a second, or 24 with Shift, even when game
        // time runs at another rate.
        _camera.Position += direction * (time.UnscaledDelta * (input.IsDown(Key.LeftShift) ? 24 : 8));
        var overlay = _tools.Picture.Overlay;
        overlay.Text(
            "W A S D  E Q  fly    right mouse button  look    Esc  leave",
            new Vector2(overlay.Size.X / 2, 684),
            20,
            Color.White,
            TextAlign.Center,
            2.5f,
            Color.Hex("#1c2a4a")
        );

        float Axis(Key more, Key less) => (input.IsDown(more) ? 1 : 0) - (input.IsDown(less) ? 1 : 0);
    }

    public void Dispose()
    {
        _tools.Picture.Cameras.Remove(_camera);
        _tools.Host.Remove(this);
    }
}
