namespace Pexa.Meta.Presenters.Common;

/// <summary>Lets the right stick scroll, and shows that in the panel of key hints.</summary>
public class PromptScrollMover : UIElementBase
{
    IVirtualPromptButtonFactory _virtualPromptButtonFactory = null!;

    public ScrollRect ScrollRect { get; set; } = null!;

    /// <summary>Speed in hundreds of points per second.</summary>
    public float Speed { get; set; } = 20;
    public string BottomPanelAlias { get; set; } = "scroll";

    protected virtual bool CanScroll => ScrollRect.Enabled;

    public void SetDependency(IVirtualPromptButtonFactory factory) => _virtualPromptButtonFactory = factory;

    protected override void OnEnabled()
    {
        var hint = new BottomPanelHintInfo(BottomPanelAlias, ShowBottomPanelHintType.OnlyGamepad);
        var stick = _virtualPromptButtonFactory.Create(UiKeyCommand.RightStickAxis, false, Object, hint);
        OnDisableDisposables.Add(stick.OnClick(() => CanScroll).Subscribe(Move));
    }

    void Move(Vector2 stick)
    {
        var direction = ScrollRect.Horizontal ? new Vector2(stick.X, 0) : new Vector2(0, -stick.Y);
        var offset = ScrollRect.Offset + direction * Speed * 100 * GameHost.Current!.Time.UnscaledDelta;
        ScrollRect.JumpTo(Vector2.Clamp(offset, Vector2.Zero, ScrollRect.Hidden));
    }
}

/// <summary>Lets the right stick scroll a long list.</summary>
public sealed class PromptEnhancedScrollMover : PromptScrollMover
{
    public RecyclingList List { get; set; } = null!;

    protected override bool CanScroll => base.CanScroll && List.Enabled;
}
