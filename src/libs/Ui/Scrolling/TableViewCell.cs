/*
 * Turns input on one table row into events and calls to the table's delegate. Highlighting and
 * submitting each run the subclass's look hook first, then the cell's event, then the delegate. A
 * click raises its own events, informs the table and then continues through OnSubmit, so an
 * override of OnSubmit takes part in clicks too.
 */
namespace Kestro.UI;

/// <summary>Cell of a <see cref="TableView"/>; subclasses draw its content. It reports one click for each row that it
/// shows.</summary>
public class TableViewCell : Selectable, ISubmit, IPointerClick
{
    bool _isAlreadyClicked;

    /// <summary>Events of the cell with the number of its row.</summary>
    public event Action<int>? DidHighlightEvent,
        DidSelectEvent,
        DoubleClickEvent,
        ClickEvent;

    public int RowNumber
    {
        get;
        internal set
        {
            // Assigning the same number again also clears the flag and redraws the cell. Display
            // runs last, so an override already reads the new RowNumber.
            field = value;
            _isAlreadyClicked = false;
            Display();
        }
    }

    public virtual float Opacity
    {
        get;
        set => field = Math.Clamp(value, 0, 1);
    }
    internal TableView? Table { get; set; }

    public Rect GetSize() => Rect.Rect;

    public override void OnSelect()
    {
        SetHighlighted();
        DidHighlightEvent?.Invoke(RowNumber);
        Table?.Delegate?.TableViewDidHighlightCellForRow(Table, RowNumber);
    }

    public virtual void OnSubmit()
    {
        SetSelected();
        DidSelectEvent?.Invoke(RowNumber);
        Table?.Delegate?.TableViewDidSelectCellForRow(Table, RowNumber);
    }

    public virtual void OnPointerClick(PointerData pointer)
    {
        if (_isAlreadyClicked)
            return;
        _isAlreadyClicked = true;
        var isDouble = pointer.ClickCount > 1;
        if (isDouble)
            DoubleClickEvent?.Invoke(RowNumber);
        ClickEvent?.Invoke(RowNumber);
        Table?.CellClick(this, isDouble);
        OnSubmit();
    }

    protected virtual void SetHighlighted() { }

    protected virtual void SetSelected() { }

    protected virtual void Display() { }
}
