namespace Pexa.Meta.Presenters.Animations;

/// <summary>The usual animation of a panel: it pops up with a little overshoot, and leaves quickly.</summary>
public sealed class PopWindowAnimator : WindowAnimator
{
    const float Small = 0.9f,
        OpenSeconds = 0.25f,
        CloseSeconds = 0.12f;

    /// <summary>Rect that pops up; this object's own unless there is an object named Window.</summary>
    public RectTransform? Window { get; set; }
    public CanvasGroup Group { get; set; } = null!;
    public bool OpensOnEnable { get; set; } = true;
    public Hash128 Sound { get; set; } = Hash128.Of("ui/open");

    RectTransform Popping => Window ?? Rect;

    protected override Sequence OpenAnimation()
    {
        Group.Alpha = 0;
        Popping.Scale = new Vector3(Small);
        return InitSequence()
            .Append(() => PlaySound(Sound))
            .Append(Popping.ScaleTo(1, OpenSeconds).Eased(Motion.Overshoot))
            .Join(Group.FadeTo(1, CloseSeconds))
            .Unscaled();
    }

    protected override Tween CloseAnimation() =>
        InitSequence().Append(Popping.ScaleTo(Small, CloseSeconds)).Join(Group.FadeTo(0, CloseSeconds)).Unscaled();

    protected override void OnEnabled()
    {
        if (OpensOnEnable)
            AnimateOpen();
    }
}
