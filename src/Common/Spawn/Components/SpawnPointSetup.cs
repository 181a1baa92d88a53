using Engine.Rendering;

namespace Pexa.Common.Spawn.Components;

/// <summary>On each spawn point of a level: how the point is drawn for debugging.</summary>
public struct SpawnPointSetup() : IComponent
{
    const float Radius = 0.5f;

    public Color PointColor = new(1, 0.92156863f, 0.015686275f);

    public readonly void Draw(DebugLines lines, in LocalTransform transform)
    {
        var center = transform.Position + transform.Up * 0.15f;
        lines.DrawCircle(center, Radius, PointColor);
        lines.DebugArrow(center, transform.Forward, PointColor);
    }
}
