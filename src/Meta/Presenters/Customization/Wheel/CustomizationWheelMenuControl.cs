/*
 * Binds a ring of cell controls to equally many cell models and routes input to them. One index
 * links a control, its model and a segment of the pointer detector, so the three counts are
 * compared before anything is bound. Hover comes from the detector for the whole ring, clicks come
 * from the button of each cell, and the stick goes to the wheel model through BindAxis. Each cell
 * then shows its own state and passes its content on to a nested control.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>A ring of cells, from which the player chooses with the pointer or a stick.</summary>
public class CustomizationWheelMenuControl : BaseControl<ICustomizationWheelMenuPresentationModel>
{
    IVirtualPromptButtonFactory _virtualPromptButtonFactory = null!;

    /// <summary>Cells in the order of the segments of <see cref="PointerDetector"/>.</summary>
    public WheelCellControl[] Cells { get; set; } = [];
    public RadialPointerDetector PointerDetector { get; set; } = null!;

    public void SetDependency(IVirtualPromptButtonFactory factory) => _virtualPromptButtonFactory = factory;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var cells = Model.Cells;
        // On a mismatch the wheel logs an error and stays unbound, with no pointer or stick input.
        // Going on could index past the end of the shorter list: with 8 controls and 6 models,
        // cells[6] would throw.
        if (cells.Count != Cells.Length)
        {
            Log.Error($"Controls count {Cells.Length} != Models count {cells.Count}");
            return;
        }
        var segments = PointerDetector.Provide(out var pointer);
        // The detector's segment numbers index the models below, so its count must match as well.
        if (segments != Cells.Length)
        {
            Log.Error($"Controls count {Cells.Length} != Pointer Detector count {segments}");
            return;
        }

        for (var i = 0; i < Cells.Length; i++)
            Cells[i].SetBinding(cells[i]);
        modelBindings.Add(pointer.Entered.Subscribe(segment => cells[segment].OnHoverEnter()));
        modelBindings.Add(pointer.Exited.Subscribe(segment => cells[segment].OnHoverExit()));
        BindAxis(modelBindings);
    }

    /// <summary>
    /// Runs only after both count checks have passed. A subclass can override it to bind another
    /// input; whatever it subscribes to belongs in the given bindings, so that it ends with the
    /// model.
    /// </summary>
    protected virtual void BindAxis(CompositeDisposable bindings)
    {
        var stick = _virtualPromptButtonFactory.Create(
            Model.WheelNavigationKeyCommand,
            false,
            Object,
            Model.WheelNavigationBottomPanelHintInfo
        );
        // Keyboard input is filtered out here, which leaves this command to the gamepad.
        stick.SetFilter(skipKeyboard: true, skipGamepad: false);
        bindings.Add(stick.OnClick().Subscribe(Model.SelectCell));
    }
}

public sealed class WheelCellControl : BaseControl<IWheelCellPresentationModel>
{
    public WheelCellContentControl Content { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public StateSwitcher Switcher { get; set; } = null!;
    public PromptButtonsSwitcher? Prompts { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Content.SetBindingAndSetActive(Model.ContentModel);
        modelBindings.Add(Button.Clicked.Subscribe(_ => Model.Click()));
        modelBindings.Add(
            Model.State.Subscribe(state =>
            {
                // The prompts are optional, and are switched on in the Highlight state alone.
                Switcher.SwitchState(state);
                Prompts?.Switch(state == WheelCellState.Highlight);
            })
        );
    }
}

public sealed class WheelCellContentControl : BaseControl<IWheelCellContentPresentationModel>
{
    RarityConfig _rarityConfig = null!;

    public ExtendedImage Icon { get; set; } = null!;
    public Graphic? Rarity { get; set; }
    public StateSwitcher Switcher { get; set; } = null!;

    public void SetDependency(RarityConfig rarityConfig) => _rarityConfig = rarityConfig;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Only paths that begin with "taunt/" are changed: "taunt/wave" becomes "taunt_face/wave",
        // while "emoji/wave" is loaded as it is.
        Icon.LoadSpriteByPath(PictureForCell(Model.ImagePath));
        // Without a rarity graphic the right side isn't evaluated either, so the rarity isn't
        // looked up.
        Rarity?.Color = _rarityConfig.GetRaritySettings(Model.RarityId).MainColor;
        Switcher.SwitchState(Model.Type);
    }

    /// <summary>
    /// Replaces the picture of a taunt by that of its upper half, since a cell is too small for a whole pose.
    /// </summary>
    static string PictureForCell(string path) =>
        path.StartsWith("taunt/", StringComparison.Ordinal) ? path.Replace("taunt/", "taunt_face/") : path;
}
