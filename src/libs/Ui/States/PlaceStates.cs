/*
 * Gives rect transforms and layout groups the position, rotation, scale, anchors, size or spacing
 * of a named state. A component passes the name to its holders, and each holder applies its
 * matching state to its one target. Several kinds can serve the same transform, and some read what
 * others or the parents have set, so the order of the components and of their holders can change
 * the result.
 */
namespace Kestro.UI.StateSwitcher;

// States that set the position and size of an object.

public sealed class LocalTransformPositionStatesComponent : StatesComponent<LocalTransformPositionStatesHolder>;

public sealed class LocalTransformPositionStatesHolder
    : ComponentStatesHolder<RectTransform, Vector3, LocalTransformPositionState>
{
    /// <summary>
    /// Replaces the activity check of the base holder, so a hidden object is moved as well and is
    /// already in place when it is shown.
    /// </summary>
    public override bool IsAvailable() => true;
}

public sealed class LocalTransformPositionState : AbstractState<RectTransform, Vector3>
{
    public override void Apply(RectTransform target) => target.LocalPosition = Value.AsVector2();
}

public sealed class RotateStatesComponent : StatesComponent<RotateStatesHolder>;

public sealed class RotateStatesHolder : ComponentStatesHolder<RectTransform, Vector3, RotateState>;

public sealed class RotateState : AbstractState<RectTransform, Vector3>
{
    public override void Apply(RectTransform target)
    {
        // The value is the rotation on the screen, so the rotations of all parents are subtracted.
        var rotation = Value;
        // For a wanted Z of 30 under a parent with 10 and a grandparent with 5, the target gets
        // 15. The parents are read now, so a parent that the same switch rotates has to come
        // first, and a later turn of a parent carries the target along.
        for (var parent = target.Parent; parent != null; parent = parent.Parent)
            rotation -= parent.Rotation;
        target.Rotation = rotation;
    }
}

public sealed class ScaleStatesComponent : StatesComponent<ScaleStatesHolder>
{
    public Vector3 GetScale(string stateName, RectTransform target) =>
        GetValueFromTargetStates(States, target, stateName);
}

public sealed class ScaleStatesHolder : ComponentStatesHolder<RectTransform, Vector3, ScaleState>;

public sealed class ScaleState : AbstractState<RectTransform, Vector3>
{
    public override void Apply(RectTransform target) => target.Scale = Value;
}

/// <summary>
/// Switch this component before the size component when a state changes both, because AutoStretch
/// decides by comparing the anchors that the target has at that moment.
/// </summary>
public sealed class RectTransformAnchorsStatesComponent : StatesComponent<RectTransformAnchorsStatesHolder>;

public sealed class RectTransformAnchorsStatesHolder
    : ComponentStatesHolder<RectTransform, RectTransformAnchorsState.RectTransformAnchors, RectTransformAnchorsState>;

public sealed class RectTransformAnchorsState
    : AbstractState<RectTransform, RectTransformAnchorsState.RectTransformAnchors>
{
    public sealed record RectTransformAnchors(
        Vector2 anchoredPosition,
        Vector2 anchorMin,
        Vector2 anchorMax,
        Vector2 pivot
    );

    public override void Apply(RectTransform target)
    {
        target.AnchorMin = Value.anchorMin;
        target.AnchorMax = Value.anchorMax;
        target.AnchoredPosition = Value.anchoredPosition;
        target.Pivot = Value.pivot;
    }
}

public sealed class RectTransformSizeStatesComponent : StatesComponent<RectTransformSizeStates>;

public sealed class RectTransformSizeStates
    : ComponentStatesHolder<RectTransform, RectTransformSizeDeltaState.RectTransformSize, RectTransformSizeDeltaState>;

public sealed class RectTransformSizeDeltaState
    : AbstractState<RectTransform, RectTransformSizeDeltaState.RectTransformSize>
{
    /// <summary>Selects the axes on which the offsets are used instead of the size: no axis, the axes whose anchors
    /// differ, or both axes.</summary>
    public enum StretchType
    {
        NoStretch,
        AutoStretch,
        AlwaysStretch,
    }

    public sealed class RectTransformSize
    {
        public StretchType stretchType = StretchType.AutoStretch;
        public Vector2 size;
        /// <summary>
        /// Left and bottom go to OffsetMin, right and top to OffsetMax, with their signs unchanged.
        /// </summary>
        public float left,
            right,
            bottom,
            top;
    }

    public override void Apply(RectTransform target)
    {
        // The size goes in before the offsets are read, so an axis that does not stretch keeps the
        // offsets that follow from it. With AutoStretch, size (200, 50), anchors that differ only
        // on X, left 10 and right -10, X ends with offsets 10 and -10 while Y keeps its 50.
        // AlwaysStretch replaces the offsets of both axes, so the size is not needed.
        if (Value.stretchType != StretchType.AlwaysStretch)
            target.SizeDelta = Value.size;
        var (min, max) = (target.OffsetMin, target.OffsetMax);
        if (Stretches(0))
        {
            min.X = Value.left;
            max.X = Value.right;
        }
        if (Stretches(1))
        {
            min.Y = Value.bottom;
            max.Y = Value.top;
        }
        target.OffsetMin = min;
        target.OffsetMax = max;

        bool Stretches(int axis) =>
            Value.stretchType == StretchType.AlwaysStretch
            || Value.stretchType == StretchType.AutoStretch && target.AnchorMin[axis] != target.AnchorMax[axis];
    }
}

public sealed class LayoutStatesComponent : StatesComponent<LayoutStatesHolder>;

public sealed class LayoutStatesHolder : ComponentStatesHolder<LayoutGroup, LayoutState.LayoutSettings, LayoutState>;

public sealed class LayoutState : AbstractState<LayoutGroup, LayoutState.LayoutSettings>
{
    /// <param name="Padding">Left, bottom, right and top padding.</param>
    public sealed record LayoutSettings(Vector4 Padding, float Spacing, Alignment Anchor);

    public override void Apply(LayoutGroup target)
    {
        target.Padding = Value.Padding;
        target.Alignment = Value.Anchor;
        // Only a LinearGroup takes the spacing; other layout groups get just the padding and
        // alignment.
        if (target is LinearGroup line)
            line.Spacing = Value.Spacing;
    }
}
