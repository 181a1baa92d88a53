using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>Dims its object while that is blocked for a reason that asks for it.</summary>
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
        // Requests come and go in moments, and would make it flicker.
        if (block != null && block.BlockReason.Contains("Request", StringComparison.Ordinal))
            return;
        var isDimmed = block != null && _blockUIConfig.IsNeedShade(block.BlockReason) && block.Blocks(Object);
        Group.Alpha = isDimmed ? Alpha : 1;
    }
}
