/*
 * Shows one customization item in a pooled tile that is bound to one model after another.
 * OnModelUpdate therefore sets every look again, including those that the new model doesn't use,
 * and then subscribes to clicks, badge and selection. The selection model may be null, which marks
 * a tile that can't be selected.
 */
namespace Pexa.Meta.Presenters.Profile;

/// <summary>Tile that shows an avatar, a frame or a background.</summary>
public sealed class ProfileCustomizationElementControl : PoolableBaseControl<IProfileCustomizationElementModel>
{
    const string SELECTED = "Selected",
        NOT_SELECTED = "NotSelected";
    const string DECORATION_FRAME_ENABLED = "Enable",
        DECORATION_FRAME_DISABLED = "Disable";
    INotificationBinderStrategy _badges = null!;

    public ExtendedImage Picture { get; set; } = null!;
    public GradientEffect Gradient { get; set; } = null!;
    public Button Button { get; set; } = null!;

    /// <summary>
    /// Catches the pointer, but only if the tile can be selected. Other tiles let it through to what is below them.
    /// </summary>
    public Graphic TouchZone { get; set; } = null!;
    public SelectionControl SelectionControl { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;

    [States(SELECTED, NOT_SELECTED)]
    public StateSwitcher SelectionLooks { get; set; } = null!;

    /// <summary>
    /// These names have to match the ElementType of the models, which SetVisualState passes on
    /// unchanged.
    /// </summary>
    [States("Avatar", "Frame", "Bg")]
    public StateSwitcher KindLooks { get; set; } = null!;

    [States(DECORATION_FRAME_ENABLED, DECORATION_FRAME_DISABLED)]
    public StateSwitcher DecorLooks { get; set; } = null!;

    public void SetDependency(INotificationBinderStrategy badges) => _badges = badges;

    /// <summary>
    /// Reads PoolableModel, so a model has to be bound already. It touches no subscriptions and can
    /// be called again to refresh the picture alone.
    /// </summary>
    public void SetVisualState()
    {
        var model = PoolableModel;
        KindLooks.SwitchState(model.ElementType);
        DecorLooks.SwitchState(model.DecorationFrameNeeded ? DECORATION_FRAME_ENABLED : DECORATION_FRAME_DISABLED);
        Picture.LoadSpriteByPath(model.ImagePath);
        // White stands in for a missing colour and also clears the tint that an earlier model may
        // have left on the tile.
        Picture.Color = model.Color ?? Color.White;
        Gradient.SetGradientAndSetActive(model.Gradient);
    }

    protected override void OnModelUpdate(IProfileCustomizationElementModel model, CompositeDisposable modelBindings)
    {
        var selection = model.SelectionPresentationModel;
        SetVisualState();
        // Without this reset, a reused tile could keep the selected look of its previous model,
        // because a tile with no selection model has no subscription to correct it.
        SelectionLooks.SwitchState(NOT_SELECTED);
        SelectionControl.SetBindingOrUnbind(selection);
        TouchZone.CatchesPointer = selection != null;
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Select()));
        modelBindings.Add(model.Notification.Subscribe(badge => _badges.SetBinding(Badge, badge)));
        if (selection != null)
            modelBindings.Add(
                selection.OnSelection.Subscribe(isOn => SelectionLooks.SwitchState(isOn ? SELECTED : NOT_SELECTED))
            );
    }
}
