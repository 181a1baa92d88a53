using System.Numerics;
using Engine.Hosting;
using Engine.Maths;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Client.UI;

/// <summary>Lets a view in the world fade while it stands between the camera and the hero, or right at the camera. From
/// behind it isn't seen at all. The board that it is on belongs to the level, and the renderer sees to that.</summary>
public sealed class FadesBeforeHero : SceneBehaviour
{
    /// <summary>How long the view takes to fade, in seconds.</summary>
    const float Duration = 0.2f;

    /// <summary>What remains of it.</summary>
    const float Trace = 0.12f;

    /// <summary>A view whose edge is so far from the middle of the hero still hides much of them, in metres.</summary>
    const float Margin = 0.3f;

    /// <summary>What is so near to the middle of the hero is beside them and hides nothing, in metres.</summary>
    const float Beside = 0.6f;

    /// <summary>A view that is nearer to the camera than this may fill the picture, in metres.</summary>
    const float Close = 2;

    /// <summary>Points over the picture at which the view is looked for: so many across and down. If it fills so many of
    /// them, the renderer lets the board fade.</summary>
    const int Across = 6,
        Down = 4,
        FillsMuch = 4;

    float _alpha = 1;

    protected override void OnFrame(in FrameTime time)
    {
        var camera = Stage.Picture.Cameras.Find(static camera => camera is { Enabled: true, Subject: not null });
        if (camera?.Subject is not { } hero)
            return;
        var beforeHero = hero - (hero - camera.Position).NormalizeOrZero() * Beside;
        var isInWay = Blocks(camera.Position, beforeHero, Margin) || FillsPicture(camera);
        var step = time.Delta / Duration;
        _alpha += Math.Clamp((isInWay ? Trace : 1) - _alpha, -step, step);
        var isSeenFromBehind = Object.World.InverseTransformPoint(camera.Position).Z > 0;
        Object.Get<CanvasGroup>()!.Alpha = isSeenFromBehind ? 0 : _alpha;
    }

    bool FillsPicture(Engine.Rendering.Camera camera)
    {
        var screen = Stage.Picture.Screen;
        var high = MathF.Tan(camera.FieldOfView * MathF.PI / 360);
        var wide = high * screen.X / screen.Y;
        var count = 0;
        for (var i = 0; i < Across * Down; i++)
        {
            var x = (i % Across + 0.5f) / Across * 2 - 1;
            var y = (i / Across + 0.5f) / Down * 2 - 1;
            var way = Vector3.Normalize(camera.Forward + camera.Right * (x * wide) + camera.Up * (y * high));
            if (Blocks(camera.Position, camera.Position + way * Close, 0))
                count++;
        }
        return count >= FillsMuch;
    }

    /// <summary>Returns whether the line between two points meets the view, or passes its edge within some
    /// metres.</summary>
    bool Blocks(Vector3 from, Vector3 to, float margin)
    {
        var view = Object.World;
        var start = view.InverseTransformPoint(from);
        var end = view.InverseTransformPoint(to);
        if (start.Z * end.Z >= 0)
            return false;
        var crossing = Vector3.Lerp(start, end, start.Z / (start.Z - end.Z));
        var reach = Object.Get<RectTransform>()!.Rect.Size / 2 + new Vector2(margin / view.Scale);
        return MathF.Abs(crossing.X) < reach.X && MathF.Abs(crossing.Y) < reach.Y;
    }
}
