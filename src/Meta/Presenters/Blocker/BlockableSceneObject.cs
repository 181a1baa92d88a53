using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>Dims its object while the object is blocked, if the reason of the block calls for it.</summary>
public sealed class BlockableSceneObject : UIElementBase
{
    IUIBlockerDataProvider _blockerDataProvider = null!;
    BlockUIConfig _blockUIConfig = null!;

    public CanvasGroup Group { get; set; } = null!;
    public float Alpha { get; set; } = 0.56f;

    public void SetDependency(IUIBlockerDataProvider uiBlockerDataProvider, BlockUIConfig config)
    {
        _blockerDataProvider = uiBlockerDataProvider;
        _blockUIConfig = config;
    }

    protected override void OnAwake() => OnDestroyDisposables.Add(_blockerDataProvider.CurrentItem.Subscribe(Follow));

    void Follow(UIBlockData? block)
    {
        // Blocks for requests last only for moments, and would make the object flicker.
        if (block != null && block.BlockReason.Contains("Request", StringComparison.Ordinal))
            return;
        var isDimmed = block != null && _blockUIConfig.IsNeedShade(block.BlockReason) && block.Blocks(Object);
        Group.Alpha = isDimmed ? Alpha : 1;
    }
}
