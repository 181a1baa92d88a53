namespace Pexa.Meta.PresentationModels;

/// <summary>A ring of cells, clockwise from the top.</summary>
public interface ICustomizationWheelMenuPresentationModel
{
    IReadOnlyList<IWheelCellPresentationModel> Cells { get; }
    BottomPanelHintInfo? WheelNavigationBottomPanelHintInfo { get; }
    UiKeyCommand WheelNavigationKeyCommand { get; }

    /// <summary>Hovers the cell in the given direction, and no other.</summary>
    void SelectCell(Vector2 axis);
}

public abstract class BaseWheelMenuPresentationModel(IReadOnlyList<IWheelCellPresentationModel> cells)
    : ICustomizationWheelMenuPresentationModel
{
    public IReadOnlyList<IWheelCellPresentationModel> Cells => cells;
    public abstract BottomPanelHintInfo? WheelNavigationBottomPanelHintInfo { get; }
    public abstract UiKeyCommand WheelNavigationKeyCommand { get; }

    public virtual void SelectCell(Vector2 axis)
    {
        var turns = MathF.Atan2(axis.X, axis.Y) / MathF.Tau;
        if (turns < 0)
            turns += 1;
        // A tiny negative angle is rounded to a full turn, which is past the last cell.
        var chosenIndex = Math.Min((int)(turns * cells.Count), cells.Count - 1);
        for (var i = 0; i < cells.Count; i++)
        {
            if (i == chosenIndex)
                cells[i].OnHoverEnter();
            else
                cells[i].OnHoverExit();
        }
    }
}

/// <summary>The wheel in the locker, where the player chooses what is on it.</summary>
public sealed class CustomizationWheelMenuPresentationModel(IReadOnlyList<IWheelCellPresentationModel> cells)
    : BaseWheelMenuPresentationModel(cells)
{
    const string SELECT_SLOT_HINT = "select_slot_bottom_hint";

    public override BottomPanelHintInfo WheelNavigationBottomPanelHintInfo =>
        new(SELECT_SLOT_HINT, ShowBottomPanelHintType.OnlyGamepad);
    public override UiKeyCommand WheelNavigationKeyCommand => UiKeyCommand.LeftStickAxis;
}
