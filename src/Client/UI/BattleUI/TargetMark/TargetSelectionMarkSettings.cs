using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Generated;
using Pexa.Utils.Animator;

namespace Pexa.Client.UI.BattleUI;

/// <summary>On the image that marks whom the local hero has in its sights.</summary>
public sealed class TargetMark : SceneBehaviour;

/// <summary>How one kind of mark looks, and the seconds that it takes to get there. The tilt is in degrees.</summary>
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

/// <summary>One a world that is seen.</summary>
public sealed class TargetSelectionMarkSettings : IComponent
{
    public TargetSelectionMarkState[] MarkStates { get; init; } = [];

    /// <summary>Eases every change; where it overshoots, the tilt does too.</summary>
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
