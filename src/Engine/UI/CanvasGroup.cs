using Engine.Scenes;

namespace Engine.UI;

/// <summary>Fades everything below its object, and decides whether pointers and keys reach it.</summary>
public sealed class CanvasGroup : SceneBehaviour
{
    float alpha = 1;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value)
                return;
            alpha = value;
            Touch();
        }
    }

    /// <summary>When false, the controls below are disabled.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>When false, pointers pass through to what lies behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    public bool IgnoresParents { get; set; }

    protected internal override void OnEnabled() => Touch();

    protected internal override void OnDisabled() => Touch();

    void Touch() => Object.Get<RectTransform>()?.Canvas?.Touch();
}
