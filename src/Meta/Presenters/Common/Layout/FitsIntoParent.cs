namespace Pexa.Meta.Presenters.Common;

/// <summary>Makes its object smaller, keys and all, while it is wider than its parent has room for.</summary>
public sealed class FitsIntoParent : SceneBehaviour, IRectListener
{
    /// <summary>Width of the parent that stays free, on both sides together.</summary>
    public float Margin { get; set; }

    protected override void OnEnabled() => Fit();

    protected override void OnLateFrame(in FrameTime time) => Fit();

    public void OnRectChanged() => Fit();

    void Fit()
    {
        if (Object.Get<RectTransform>() is not { Size.X: > 0, Parent.Size.X: > 0 } rect)
            return;
        var scale = Math.Min(1, (rect.Parent.Size.X - Margin) / rect.Size.X);
        if (rect.Scale.X != scale)
            rect.Scale = new Vector3(scale);
    }
}
