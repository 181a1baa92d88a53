namespace Pexa.Meta.Presenters.Animations;

/// <summary>Scrolls a text sideways without a seam: two copies of it follow each other.</summary>
public sealed class InfiniteScrollingBgTextAnimation : SimpleCycleAnimator
{
    public enum Way
    {
        Left,
        Right,
    }

    public RectTransform Text1 { get; set; } = null!;
    public RectTransform Text2 { get; set; } = null!;

    /// <summary>Speed in points per second.</summary>
    public float ScrollSpeed { get; set; } = 50;
    public Way Direction { get; set; }

    /// <summary>Distance that a copy moves in one cycle; negative when it scrolls to the left.</summary>
    float Travel => Text1.SizeDelta.X * (Direction == Way.Left ? -1 : 1);

    public override void StartAnimation() => InitSequence().Append(StartDelay).Append(SetRectValues).Append(Cycle);

    protected override void Cycle()
    {
        var duration = MathF.Abs(Travel) / ScrollSpeed;
        NewCycle()
            .Append(Text1.MoveXTo(Travel, duration).Eased(Ease.Linear))
            .Join(Text2.MoveXTo(0, duration).Eased(Ease.Linear));
    }

    void SetRectValues()
    {
        var side = new Vector2(Direction == Way.Left ? 0 : 1, 0.5f);
        Text1.AnchorMin = Text1.AnchorMax = Text1.Pivot = side;
        Text2.AnchorMin = Text2.AnchorMax = Text2.Pivot = side;
        Text1.AnchoredPosition = Vector2.Zero;
        Text2.AnchoredPosition = new Vector2(-Travel, 0);
    }
}
