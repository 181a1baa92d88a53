using System.Numerics;
using Engine.Hosting;
using Engine.Maths;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Client.UI;

/// <summary>Lets a view in the world fade while it stands between the camera and the hero. The board that it is on
/// belongs to the level, and the renderer sees to that.</summary>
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

    protected override void OnFrame(in FrameTime time)
    {
        var group = Object.Get<CanvasGroup>()!;
        var step = time.Delta / Duration;
        group.Alpha += Math.Clamp((HidesHero() ? Trace : 1) - group.Alpha, -step, step);
    }

    bool HidesHero()
    {
        var camera = Stage.Picture.Cameras.Find(static camera => camera is { Enabled: true, Subject: not null });
        if (camera?.Subject is not { } hero)
            return false;
        var view = Object.World;
        var eye = view.InverseTransformPoint(camera.Position);
        var target = view.InverseTransformPoint(hero - (hero - camera.Position).NormalizeOrZero() * Beside);
        if (eye.Z * target.Z >= 0)
            return false;
        var crossing = Vector3.Lerp(eye, target, eye.Z / (eye.Z - target.Z));
        var reach = Object.Get<RectTransform>()!.Rect.Size / 2 + new Vector2(Margin / view.Scale);
        return MathF.Abs(crossing.X) < reach.X && MathF.Abs(crossing.Y) < reach.Y;
    }
}
