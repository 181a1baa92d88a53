/*
 * Fills a row with pooled cells and applies the layout its model asks for. OnAwake records the
 * layout the view starts with; ReleaseItems restores it before each new model and on unbinding, so
 * one model's settings don't leak into the next. UpdateSettings does both the restoring and the
 * applying.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>A list's cell that contains a row of other cells, laid out as its model says.</summary>
public sealed class PoolableContainerControl : PoolableBaseControl<PoolableScrollContainerModel>
{
    readonly List<PoolableBaseControl> _items = [];
    IPoolableControlsFactory _itemsFactory = null!;
    /// <summary>
    /// Null until OnAwake has run; ReleaseItems skips the reset until then.
    /// </summary>
    PoolableScrollSettings? _baseSettings;

    /// <summary>Layout of the row. The items are children of its object.</summary>
    public HorizontalGroup Group { get; set; } = null!;
    public SizeFitter? Fitter { get; set; }

    public void SetDependency(IPoolableControlsFactory itemsFactory) => _itemsFactory = itemsFactory;

    protected override void OnAwake()
    {
        base.OnAwake();
        _baseSettings = new PoolableScrollSettings
        {
            Spacing = Group.Spacing,
            Anchor = Group.Alignment,
            ControlChildW = Group.ControlsWidth,
            ControlChildH = Group.ControlsHeight,
            Scale = Rect.Scale,
            Position = new Vector3(Rect.AnchoredPosition, 0),
            Size = new Vector3(Rect.SizeDelta, 0),
        };
        if (Fitter == null)
            return;
        // Without a fitter both modes stay unset, and UpdateSettings has nothing to restore for
        // them.
        _baseSettings.HorizontalFitMode = Fitter.Width;
        _baseSettings.VerticalFitMode = Fitter.Height;
    }

    protected override void OnModelUpdate(PoolableScrollContainerModel model, CompositeDisposable modelBindings)
    {
        ReleaseItems();
        // ReleaseItems has just restored the starting layout, so a null here falls back to that.
        // Settings come last and win: with a starting spacing of 10 and a model spacing of 20, the
        // row gets 20, or 30 if Settings.Spacing is 30.
        Group.Alignment = model.Anchor ?? Group.Alignment;
        Group.Spacing = model.Spacing ?? Group.Spacing;
        UpdateSettings(model.Settings);
        foreach (var item in model.Items)
            _items.Add(_itemsFactory.Create(item, Group.Object));
    }

    protected override void OnUnbind() => ReleaseItems();

    void ReleaseItems()
    {
        if (_baseSettings != null)
            UpdateSettings(_baseSettings);
        foreach (var item in _items)
            item.Release();
        _items.Clear();
    }

    /// <summary>
    /// Unset values leave the current ones as they are. Size and position must stay at the end,
    /// because the early return for a shown list cell is meant to skip only these two.
    /// </summary>
    void UpdateSettings(PoolableScrollSettings settings)
    {
        if (settings.Spacing.HasValue)
            Group.Spacing = settings.Spacing.Value;
        if (settings.Anchor.HasValue)
            Group.Alignment = settings.Anchor.Value;
        if (settings.ControlChildH.HasValue)
            Group.ControlsHeight = settings.ControlChildH.Value;
        if (settings.ControlChildW.HasValue)
            Group.ControlsWidth = settings.ControlChildW.Value;
        if (settings.Scale.HasValue)
            Rect.Scale = settings.Scale.Value;
        // The fit modes are applied as a pair: if only one is set, neither changes.
        if (Fitter != null && settings.VerticalFitMode.HasValue && settings.HorizontalFitMode.HasValue)
        {
            Fitter.Width = settings.HorizontalFitMode.Value;
            Fitter.Height = settings.VerticalFitMode.Value;
        }

        // The cells of a long list are positioned by the list itself.
        if (Object.Get<ListCell>() is { IsShown: true })
            return;
        if (settings.Size.HasValue)
            Rect.SizeDelta = settings.Size.Value.AsVector2();
        if (settings.Position.HasValue)
            Rect.AnchoredPosition = settings.Position.Value.AsVector2();
    }
}
