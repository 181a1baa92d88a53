using System.Numerics;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Hides everything below its object that lies outside the object's rectangle.</summary>
public sealed class Mask : SceneBehaviour
{
    float radius,
        softness;
    Vector4 padding;

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    /// <summary>Width, in points, over which the edge fades out.</summary>
    public float Softness
    {
        get => softness;
        set => Change(ref softness, value);
    }

    /// <summary>Shrinks the visible area by left, bottom, right and top.</summary>
    public Vector4 Padding
    {
        get => padding;
        set => Change(ref padding, value);
    }

    protected internal override void OnEnabled() => Touch();

    protected internal override void OnDisabled() => Touch();

    void Change<T>(ref T field, T value)
    {
        field = value;
        Touch();
    }

    void Touch() => Object.Get<RectTransform>()?.Canvas?.Touch();
}
