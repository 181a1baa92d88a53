namespace Pexa.Meta.Presenters.Common;

/// <summary>A long list that also goes where its model says.</summary>
public sealed class ConnectedCollectionControl : RecycleCollectionControl
{
    public float ScrollRectSize => List.ViewportLength;

    public void JumpToDataIndex(int index, float offset = 0) => List.Jump(index, offset);

    public void SetScrollPosition(float scrollPosition) => List.ScrollPosition = scrollPosition;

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
