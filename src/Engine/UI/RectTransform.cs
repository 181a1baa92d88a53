using System.Numerics;
using Engine.Maths;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>The rectangle of an object on a <see cref="Canvas"/>. Its anchors are two points in the parent's rectangle,
/// as shares from the lower left; its size and position are measured from them. X goes right, Y goes up.</summary>
public sealed class RectTransform : SceneBehaviour
{
    Vector2 anchorMin = new(0.5f),
        anchorMax = new(0.5f),
        pivot = new(0.5f),
        anchoredPosition,
        sizeDelta = new(100);
    Vector3 rotation,
        scale = Vector3.One;
    RectTransform? parent;
    Canvas? canvas;
    bool isLinked,
        isStale = true;
    Vector2 size,
        reportedSize = new(float.NaN),
        localPosition;
    Matrix3x2 matrix;

    /// <summary>Set whenever the rectangle, or one above it, moved or changed. Whoever reads it sets it to false
    /// again.</summary>
    public bool HasChanged { get; set; } = true;

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// <summary>The point of the rectangle that its position refers to, and around which it is turned and
    /// scaled.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>Offset from the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set => Set(ref anchoredPosition, value);
    }

    /// <summary>How much larger the rectangle is than the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Set(ref sizeDelta, value);
    }

    /// <summary>Degrees around each axis. Turning around X or Y makes the rectangle narrow, like a card that is
    /// flipped.</summary>
    public Vector3 Rotation
    {
        get => rotation;
        set => Set(ref rotation, value);
    }
    public Vector3 Scale
    {
        get => scale;
        set => Set(ref scale, value);
    }

    /// <summary>Offset from the lower anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// <summary>Offset from the upper anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * pivot;
        }
    }

    public RectTransform? Parent
    {
        get
        {
            Link();
            return parent;
        }
    }

    /// <summary>The outermost canvas above, which lays out everything on it.</summary>
    public Canvas? Canvas
    {
        get
        {
            Link();
            return canvas;
        }
    }

    public Vector2 Size
    {
        get
        {
            Resolve();
            return size;
        }
    }

    /// <summary>The rectangle relative to its own pivot.</summary>
    public Rect Rect => new(-Size * pivot, size);

    /// <summary>Converts points relative to the pivot into points of the canvas.</summary>
    public Matrix3x2 Matrix
    {
        get
        {
            Resolve();
            return matrix;
        }
    }

    /// <summary>Offset from the parent's pivot to this one.</summary>
    public Vector2 LocalPosition
    {
        get
        {
            Resolve();
            return localPosition;
        }
        set => AnchoredPosition += value - LocalPosition;
    }

    /// <summary>Position of the pivot: in pixels for a canvas on the screen, otherwise in the world.</summary>
    public Vector3 Position
    {
        get => ToWorld(Vector2.Zero);
        set
        {
            if (Canvas == null)
                return;
            var point = canvas!.FromWorld(value);
            if (Parent == null)
                return;
            Matrix3x2.Invert(parent!.Matrix, out var inverse);
            LocalPosition = Vector2.Transform(point, inverse);
        }
    }

    /// <summary>The scale of the rectangle and all above it together, up to the canvas.</summary>
    public Vector2 TotalScale =>
        new(new Vector2(Matrix.M11, Matrix.M12).Length(), new Vector2(matrix.M21, matrix.M22).Length());

    public Vector3 ToWorld(Vector2 local)
    {
        var point = Vector2.Transform(local, Matrix);
        return Canvas?.ToWorld(point) ?? new Vector3(point, 0);
    }

    /// <summary>Bottom left, top left, top right, bottom right.</summary>
    public void WorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = ToWorld(rect.Min);
        corners[1] = ToWorld(new Vector2(rect.Min.X, rect.Max.Y));
        corners[2] = ToWorld(rect.Max);
        corners[3] = ToWorld(new Vector2(rect.Max.X, rect.Min.Y));
    }

    /// <summary>Moves the rectangle below another object of the same canvas, so that it looks as before.</summary>
    public void MoveUnder(SceneObject parent)
    {
        var before = Matrix;
        Object.SetParent(parent);
        if (Parent == null || !Matrix3x2.Invert(this.parent!.Matrix, out var inverse))
            return;
        var local = before * inverse;
        var x = new Vector2(local.M11, local.M12);
        var y = new Vector2(local.M21, local.M22);
        Rotation = rotation with { Z = MathF.Atan2(x.Y, x.X) / Euler.ToRadians };
        Scale = new Vector3(x.Length(), (x.X * y.Y - x.Y * y.X) / MathF.Max(1e-6f, x.Length()), scale.Z);
        LocalPosition = local.Translation;
    }

    /// <summary>Sets the size along an axis (0 is the width, 1 the height), whatever the anchors are.</summary>
    public void SetSize(int axis, float length)
    {
        var delta = sizeDelta;
        delta[axis] = length - (Parent?.Size[axis] ?? 0) * (anchorMax[axis] - anchorMin[axis]);
        SizeDelta = delta;
    }

    /// <summary>Anchors the rectangle at the parent's lower left, and sets where it begins along an axis, and its size.
    /// Layout groups call it for their children.</summary>
    public void Put(int axis, float from, float length)
    {
        var min = anchorMin;
        var max = anchorMax;
        var delta = sizeDelta;
        var position = anchoredPosition;
        min[axis] = max[axis] = 0;
        delta[axis] = length;
        position[axis] = from + length * pivot[axis];
        AnchorMin = min;
        AnchorMax = max;
        SizeDelta = delta;
        AnchoredPosition = position;
    }

    /// <summary>Fills the parent except for margins: left, bottom, right, top.</summary>
    public void Fill(Vector4 margin = default)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        OffsetMin = new Vector2(margin.X, margin.Y);
        OffsetMax = -new Vector2(margin.Z, margin.W);
    }

    /// <summary>Converts a point of the screen (pixels from the lower left) into one relative to the pivot.</summary>
    public bool ScreenToLocal(Vector2 screen, out Vector2 local)
    {
        local = default;
        if (Canvas is not { } shownOn)
            return false;
        if (!shownOn.FromScreen(screen, out var point) || !Matrix3x2.Invert(Matrix, out var inverse))
            return false;
        local = Vector2.Transform(point, inverse);
        return true;
    }

    public bool ContainsScreen(Vector2 screen, Vector4 padding = default) =>
        ScreenToLocal(screen, out var local) && Rect.Shrink(padding).Contains(local);

    protected internal override void OnEnabled() => RequestLayout();

    protected internal override void OnDisabled() => RequestLayout();

    void RequestLayout()
    {
        Canvas?.Touch();
        LayoutPass.Request(this);
    }

    protected internal override void OnChildrenChanged() => RequestLayout();

    protected internal override void OnParentChanged()
    {
        var before = canvas;
        before?.Touch();
        isLinked = false;
        MarkStale();
        // Without a canvas, nothing could ask for a layout.
        if (IsRunning && Canvas != before)
            RequestLayout();
    }

    protected internal override void OnCopied()
    {
        isLinked = false;
        isStale = true;
        reportedSize = new Vector2(float.NaN);
    }

    /// <summary>Calls the object's <see cref="IRectListener"/>s if the size has changed since the last call.</summary>
    internal void ReportSize()
    {
        if (Size == reportedSize)
            return;
        reportedSize = size;
        for (var i = 0; i < Object.Behaviours.Count; i++)
            if (Object.Behaviours[i] is IRectListener { } listener && Object.Behaviours[i].IsRunning)
                listener.OnRectChanged();
    }

    void Set<T>(ref T field, T value)
        where T : struct, IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        MarkStale();
        Canvas?.Touch();
    }

    void MarkStale()
    {
        HasChanged = true;
        if (isStale)
            return;
        isStale = true;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Get<RectTransform>()?.MarkStale();
    }

    void Link()
    {
        if (isLinked)
            return;
        isLinked = true;
        parent = Object.Parent?.Get<RectTransform>();
        canvas = parent?.Canvas ?? Object.Get<Canvas>();
    }

    /// <summary>Computes size, position and matrix if they are out of date. Parents are always brought up to date
    /// first.</summary>
    void Resolve()
    {
        if (!isStale)
            return;
        isStale = false;
        if (Parent is not { } parentTransform)
        {
            size = sizeDelta;
            localPosition = Vector2.Zero;
            matrix = Matrix3x2.Identity;
            return;
        }
        var parentRect = parentTransform.Rect;
        size = parentRect.Size * (anchorMax - anchorMin) + sizeDelta;
        localPosition =
            parentRect.Min + parentRect.Size * (anchorMin + (anchorMax - anchorMin) * pivot) + anchoredPosition;
        matrix = LocalMatrix() * parentTransform.Matrix;
    }

    Matrix3x2 LocalMatrix()
    {
        if (rotation == default)
            return new Matrix3x2(scale.X, 0, 0, scale.Y, localPosition.X, localPosition.Y);
        var turned = Matrix4x4.CreateFromQuaternion(Euler.Zxy(rotation * Euler.ToRadians));
        return new Matrix3x2(
            turned.M11 * scale.X,
            turned.M12 * scale.X,
            turned.M21 * scale.Y,
            turned.M22 * scale.Y,
            localPosition.X,
            localPosition.Y
        );
    }
}

/// <summary>Implemented by behaviours that want to know when their object's rectangle changed its size.</summary>
public interface IRectListener
{
    void OnRectChanged();
}
