/*
 * Lets the player try styles on the hero and choose them by pointer, gamepad or keyboard. Opening
 * has two stages: OnModelUpdate binds the name and the Done button, and UpdateView binds the grids
 * and keys once the renderer reports the hero as loaded. The highlighted element is kept by
 * DialogModel, not here; Move reads it, finds its grid and highlights a neighbour there or in the
 * next grid. A grid without a list is hidden and unbound, so grids are checked with IsRunning
 * before their items are used.
 */
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>
/// Dialog in which the player tries grades, hair, skin and shaders on the live hero. Keys and pads move through its
/// four grids as if they were one.
/// </summary>
public sealed class CustomizeWindowControl : StaticDialogControl<CustomizeWindowDialogData>
{
    IInputDeviceDetector _inputDevices = null!;
    IVirtualPromptButtonFactory _promptButtons = null!;
    ICharacterRenderer _renderer = null!;

    public LabelControl HeroName { get; set; } = null!;
    public Button Done { get; set; } = null!;
    public GridCommonCollectionControl Grades { get; set; } = null!;
    public GridCommonCollectionControl HairColors { get; set; } = null!;
    public GridCommonCollectionControl SkinColors { get; set; } = null!;
    public GridCommonCollectionControl Shaders { get; set; } = null!;

    /// <summary>The grids from top to bottom, with those that are hidden for this hero.</summary>
    List<GridCommonCollectionControl> Grids => [Grades, HairColors, SkinColors, Shaders];

    public void SetDependency(
        IInputDeviceDetector inputDeviceDetector,
        IVirtualPromptButtonFactory virtualPromptButtonFactory,
        ICharacterRenderer characterRenderer
    )
    {
        _inputDevices = inputDeviceDetector;
        _promptButtons = virtualPromptButtonFactory;
        _renderer = characterRenderer;
    }

    /// <summary>
    /// TryClose can refuse, and then the dialog stays open. The Done button comes through here too,
    /// so it obeys the same check.
    /// </summary>
    public override void CloseOnButtonClick()
    {
        if (DialogModel.TryClose())
            base.CloseOnButtonClick();
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        HeroName.SetBinding(DialogModel.NameLabel);
        modelBindings.Add(Done.Clicked.Subscribe(_ => CloseOnButtonClick()));
        // Take(1) ends the wait after the first Loaded. Without it, each later load, such as after
        // trying on another style, could bind the grids and keys once more, and one press would
        // then act several times.
        var loaded = _renderer.LoadedStatus().Where(status => status == SkinLoadedStatus.Loaded).Take(1);
        modelBindings.Add(loaded.Subscribe(_ => UpdateView(modelBindings)));
    }

    void UpdateView(CompositeDisposable bindings)
    {
        bindings.Add(Bind(Grades, DialogModel.SkinGrades));
        bindings.Add(Bind(HairColors, DialogModel.HairColors));
        bindings.Add(Bind(SkinColors, DialogModel.SkinColors));
        bindings.Add(Bind(Shaders, DialogModel.Shaders));
        // Follows the grids on purpose: if the current device is sent at once and is a gamepad,
        // OnDeviceChange looks for the selected element in grids that must already be bound.
        bindings.Add(_inputDevices.CurrentDeviceType.Subscribe(OnDeviceChange));

        var stick = _promptButtons.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        bindings.Add(stick.OnClickDirection().Subscribe(Move));
        var wear = _promptButtons.Create(
            UiKeyCommand.Continue,
            repeatOnHold: false,
            Object,
            new(BottomPanelConsts.SELECT, ShowBottomPanelHintType.OnlyGamepad),
            ClickSoundType.Common
        );
        // The condition is given as a delegate, so it isn't fixed at binding time. With selection
        // enabled but nothing highlighted, the press does nothing.
        bindings.Add(
            wear.OnClick(() => DialogModel.SelectionEnabled).Subscribe(_ => DialogModel.HighlightedElement?.Click())
        );
    }

    /// <summary>
    /// Binds a list to a grid. Without a list the whole section is hidden, which includes the grid's heading.
    /// </summary>
    static IDisposable Bind(GridCommonCollectionControl grid, IObservable<CommonCollectionModel?> lists) =>
        lists.Subscribe(list =>
        {
            // The grid must have a parent, which is the section that is switched on or off along
            // with its heading.
            grid.Object.Parent!.Active = list != null;
            grid.SetBindingOrUnbind(list);
        });

    /// <summary>
    /// A gamepad needs a starting point, so selection is enabled and an element highlighted right
    /// away. Other devices have selection disabled, until Move enables it again.
    /// </summary>
    void OnDeviceChange(InputDeviceType device)
    {
        DialogModel.SetSelectionState(device.IsGamepad());
        if (device.IsGamepad())
            HighlightFirstSelected();
    }

    /// <summary>
    /// Takes the first selected element in the order of the grids, from top to bottom. If none is
    /// selected, Highlight gets null, logs a warning and highlights nothing.
    /// </summary>
    void HighlightFirstSelected() =>
        Highlight(
            Grids
                .Where(grid => grid.IsRunning)
                .SelectMany(grid => grid.GetPoolableItems())
                .OfType<ICustomizationElementPresentationModel>()
                .FirstOrDefault(element => element.Selected.Value)
        );

    static void Highlight(IPoolablePresentationModel? element)
    {
        // A null element fails this test as well, so callers needn't check for it.
        if (element is IHighlightContainer container)
            container.HighlightModel.OnHoverEnter();
        else
            Log.Warning("Element cannot be highlighted");
    }

    void Move(GridNavDirection direction)
    {
        // With a keyboard, nothing is highlighted until a direction is pressed.
        DialogModel.SetSelectionState(true);
        var grids = Grids;
        var current = DialogModel.HighlightedElement;
        // An index of -1 covers both a missing highlight and an element that is in no running
        // grid, for instance after its list was removed. Either way this press only restores the
        // highlight and doesn't move it.
        var index = current == null ? -1 : grids.FindIndex(grid => grid.IsRunning && grid.HasElement(current));
        if (current == null || index < 0)
        {
            HighlightFirstSelected();
            return;
        }

        // Getting the same element back is read as the edge of the grid. Only up and down then
        // look for another grid; left and right end there.
        var next = grids[index].GoTowards(current, direction);
        if (next != current)
            Highlight(next);
        else if (direction is GridNavDirection.Up or GridNavDirection.Down)
        {
            var isUp = direction == GridNavDirection.Up;
            var target = grids[Math.Clamp(index + (isUp ? -1 : 1), 0, grids.Count - 1)];
            if (!target.IsRunning)
                return;
            // Going up enters the target at its last row, found from its last item, and going down
            // enters at row 0, so the highlight lands on the side it came from.
            var row = isUp ? target.GetElementRowByIndex(target.Items.Count - 1) : 0;
            // The column is kept where possible and cut to the length of the new row: from column
            // 5 into a row of 3 items it becomes min(5, 3 - 1) = 2.
            var column = Math.Min(grids[index].GetElementColumn(current), target.GetItemsInRow(row) - 1);
            Highlight(target.GetElementAt(row, column));
        }
    }
}
