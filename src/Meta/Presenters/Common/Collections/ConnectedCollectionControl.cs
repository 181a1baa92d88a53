namespace Pexa.Meta.Presenters.Common;

/// <summary>A long list that also goes where its model says.</summary>
public sealed class ConnectedCollectionControl : RecycleCollectionControl
{
    readonly ReactiveEvent<Unit> _positionSet = new();

    /// <summary>Heard also while the player may not scroll, when the list itself tells nothing.</summary>
    public IObservable<Unit> PositionSet => _positionSet;
    public float ScrollRectSize => List.ViewportLength;

    public void JumpToDataIndex(int index, float offset = 0) => List.Jump(index, offset);

    public void SetScrollPosition(float scrollPosition)
    {
        List.ScrollPosition = scrollPosition;
        _positionSet.Raise();
    }

    public void SetPadding(float left, float right) => List.Padding = List.Padding with { X = left, Z = right };

    /// <summary>Whether the player may scroll it.</summary>
    public void SetState(bool value) => List.Scroll.Enabled = value;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(
            ((IConnectedCollectionPresentationModel)Model).OnPositionChangeFromModel.Subscribe(SetScrollPosition)
        );
    }
}
