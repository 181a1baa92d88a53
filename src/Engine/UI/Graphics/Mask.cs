using System.Numerics;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Shows what lies below its object only within the object's rectangle.</summary>
public sealed class Mask : SceneBehaviour
{
    float radius,
        softness;
    Vector4 padding;

    public float Radius
    {
        get => radius;
        set => (radius, _) = (value, Touch());
    }

    /// <summary>Over so many points the rim fades away.</summary>
    public float Softness
    {
        get => softness;
        set => (softness, _) = (value, Touch());
    }

    /// <summary>Left, bottom, right, top.</summary>
    public Vector4 Padding
    {
        get => padding;
        set => (padding, _) = (value, Touch());
    }

    protected internal override void OnEnabled() => Touch();

    protected internal override void OnDisabled() => Touch();

    bool Touch()
    {
        Object.Get<RectTransform>()?.Canvas?.Touch();
        return true;
    }
}
