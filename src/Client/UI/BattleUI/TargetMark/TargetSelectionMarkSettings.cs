using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Generated;
using Pexa.Utils.Animator;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Behaviour on the image that marks the local hero's target.</summary>
public sealed class TargetMark : SceneBehaviour;

/// <summary>Look of one kind of target mark, and the seconds in which it changes to that look. The rotation is in
/// degrees.</summary>
public readonly record struct TargetSelectionMarkState(
    MarkType MarkType,
    Color Color,
    float ZRotation,
    float ColorLerpDuration,
    float RotationLerpDuration
)
{
    public float Duration => Math.Max(ColorLerpDuration, RotationLerpDuration);
}

/// <summary>Singleton with the looks of the target mark, read from <c>content/target-marks.json</c>.</summary>
public sealed class TargetSelectionMarkSettings : IComponent
{
    public TargetSelectionMarkState[] MarkStates { get; init; } = [];

    /// <summary>Easing curve of all changes. It may overshoot, which only affects the rotation.</summary>
    public BlobAnimationCurve Curve { get; init; }

    public TargetSelectionMarkState? Find(MarkType type)
    {
        foreach (var state in MarkStates)
            if (state.MarkType == type)
                return state;
        return null;
    }

    public Color GetColor(in TargetSelectionMarkState state, in TargetSelectionMarkData mark) =>
        Color.Lerp(mark.StartColor, state.Color, Math.Clamp(Ease(mark.Time, state.ColorLerpDuration), 0, 1));

    public float GetRotation(in TargetSelectionMarkState state, in TargetSelectionMarkData mark) =>
        float.Lerp(mark.StartRotation, state.ZRotation, Ease(mark.Time, state.RotationLerpDuration));

    float Ease(float time, float duration) => Curve.Evaluate(duration > 0 ? Math.Clamp(time / duration, 0, 1) : 1);
}
