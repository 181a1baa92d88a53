using Engine.Scenes;

namespace Engine.UI;

/// <summary>Fades what lies below it, and decides whether that can be touched.</summary>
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

    /// <summary>Without it the controls below are off.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Without it pointers pass through.</summary>
    public bool BlocksPointer { get; set; } = true;

    public bool IgnoresParents { get; set; }

    protected internal override void OnEnabled() => Touch();

    protected internal override void OnDisabled() => Touch();

    void Touch() => Object.Get<RectTransform>()?.Canvas?.Touch();
}
