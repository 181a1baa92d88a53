using Engine.UI;

namespace Kestro.UI;

/// <summary>One row of a <see cref="TableView"/>; a subclass draws it. For each row that it shows it reports one
/// click.</summary>
public class TableViewCell : Selectable, ISubmit, IPointerClick
{
    bool _isAlreadyClicked;

    public int RowNumber
    {
        get;
        internal set
        {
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

    public override void OnSelect()
    {
        SetHighlighted();
        Table?.Delegate?.TableViewDidHighlightCellForRow(Table, RowNumber);
    }

    public virtual void OnSubmit()
    {
        SetSelected();
        Table?.Delegate?.TableViewDidSelectCellForRow(Table, RowNumber);
    }

    public virtual void OnPointerClick(PointerData pointer)
    {
        if (_isAlreadyClicked)
            return;
        _isAlreadyClicked = true;
        Table?.CellClick(this, pointer.ClickCount > 1);
        OnSubmit();
    }

    protected virtual void SetHighlighted() { }

    protected virtual void SetSelected() { }

    protected virtual void Display() { }
}
