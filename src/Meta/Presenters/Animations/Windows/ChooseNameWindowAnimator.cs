namespace Pexa.Meta.Presenters.Animations;

/// <summary>Lifts a window while the player types a text in it.</summary>
public sealed class ChooseNameWindowAnimator : TweenAnimator
{
    const float MoveSeconds = 0.4f;

    public RectTransform PopupRect { get; set; } = null!;
    public float MoveUpOffset { get; set; } = 73.2f;

    public void MoveUp() => InitSequence().Append(PopupRect.MoveYTo(MoveUpOffset, MoveSeconds));

    public void MoveDown(Action? callback = null) =>
        InitSequence().Append(PopupRect.MoveYTo(0, MoveSeconds)).Append(() => callback?.Invoke());
}
