namespace Pexa.Meta.Presenters.Animations;

/// <summary>A notice that fades in each time it is shown, stays for two seconds and fades out.</summary>
public sealed class LoginNotificationAnimation : TweenAnimator
{
    public CanvasGroup Group { get; set; } = null!;

    protected override void OnEnabled()
    {
        Group.Alpha = 0;
        InitSequence().Append(Group.FadeTo(1, 0.5f)).Append(2).Append(Group.FadeTo(0, 0.5f));
    }
}

/// <summary>A notice that rises into view each time it is shown, stays for two seconds and rises away.</summary>
public sealed class NotificationSmokyAnimation : TweenAnimator
{
    const float Rise = 52;

    public CanvasGroup Group { get; set; } = null!;
    public RectTransform Position { get; set; } = null!;

    protected override void OnEnabled()
    {
        Group.Alpha = 0;
        Position.AnchoredPosition = new Vector2(0, -Rise);
        InitSequence()
            .Append(Group.FadeTo(1, 0.5f))
            .Join(Position.MoveYTo(0, 0.5f))
            .Append(2)
            .Append(Group.FadeTo(0, 0.5f))
            .Join(Position.MoveYTo(Rise, 0.5f));
    }
}
