namespace Pexa.Meta.Presenters.Common;

/// <summary>A list that fills its containers one after the other. The last one takes all that is left.</summary>
public sealed class SplitCollectionControl : CommonCollectionControl
{
    public int MaxItemsInContainer { get; set; } = 6;
    public SceneObject[] Containers { get; set; } = [];

    protected override PoolableBaseControl CreateControl(IPoolablePresentationModel controlModel)
    {
        var index = Controls.Count / MaxItemsInContainer;
        if (index >= Containers.Length)
            Log.Error($"Index {index} is out of range", this);
        return CreateControl(Containers[Math.Min(index, Containers.Length - 1)], controlModel);
    }

    protected override void ReleaseControls() => ReleaseControlsIn(Containers);
}
