namespace Kestro.UI.StateSwitcher;

// States of where something is and how large.

public sealed class LocalTransformPositionStatesComponent : StatesComponent<LocalTransformPositionStatesHolder>;

public sealed class LocalTransformPositionStatesHolder
    : ComponentStatesHolder<RectTransform, Vector3, LocalTransformPositionState>
{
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
        // As it is seen, however its parents are turned.
        var own = Value;
        for (var above = target.Parent; above != null; above = above.Parent)
            own -= above.Rotation;
        target.Rotation = own;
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
    /// <summary>Along which axes the offsets hold instead of the size: none, those whose anchors lie apart, or
    /// both.</summary>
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
        public float left,
            right,
            bottom,
            top;
    }

    public override void Apply(RectTransform target)
    {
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
    /// <param name="Padding">Left, bottom, right, top.</param>
    public sealed record LayoutSettings(Vector4 Padding, float Spacing, Alignment Anchor);

    public override void Apply(LayoutGroup target)
    {
        target.Padding = Value.Padding;
        target.Alignment = Value.Anchor;
        if (target is LinearGroup line)
            line.Spacing = Value.Spacing;
    }
}
