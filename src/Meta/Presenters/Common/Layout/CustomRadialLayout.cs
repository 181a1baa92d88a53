namespace Pexa.Meta.Presenters.Common;

/// <summary>Arranges its children like a fan around the top of a circle, each turned outwards.</summary>
public sealed class CustomRadialLayout : LayoutGroup
{
    public float Distance { get; set; }

    /// <summary>Angle between neighbours, in degrees.</summary>
    public float OffsetAngle { get; set; }
    public float StartAngle => 90 - OffsetAngle * (Items.Count - 1) / 2;

    public override void Arrange(int axis)
    {
        for (var i = 0; i < Items.Count; i++)
        {
            var angle = StartAngle + OffsetAngle * i;
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            var item = Items[i];
            item.Pivot = item.AnchorMin = item.AnchorMax = new Vector2(0.5f);
            item.LocalPosition = new Vector2(cos, sin) * Distance;
            item.Tilt(angle - 90);
        }
    }

    protected override (float min, float preferred, float flexible) Needs(int axis) => (-1, -1, -1);
}
