namespace Pexa.Meta.Presenters.Common;

/// <summary>A long list that its model can scroll, too.</summary>
public sealed class ConnectedCollectionControl : RecycleCollectionControl
{
    readonly ReactiveEvent<Unit> _positionSet = new();

    /// <summary>
    /// Raised when the position is set by code, even while the player may not scroll and the list itself reports
    /// nothing.
    /// </summary>
    public IObservable<Unit> PositionSet => _positionSet;
    public float ScrollRectSize => List.ViewportLength;

    public void JumpToDataIndex(int index, float offset = 0) => List.Jump(index, offset);

    public void SetScrollPosition(float scrollPosition)
    {
        List.ScrollPosition = scrollPosition;
        _positionSet.Raise();
    }

    public void SetPadding(float left, float right) => List.Padding = List.Padding with { X = left, Z = right };

    /// <summary>Sets whether the player may scroll the list.</summary>
    public void SetState(bool value) => List.Scroll.Enabled = value;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(
            ((IConnectedCollectionPresentationModel)Model).OnPositionChangeFromModel.Subscribe(SetScrollPosition)
        );
    }
}
