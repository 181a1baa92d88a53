using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>
/// Reacts to a click on something blocked, if a toast exists for the reason: shows the toast, and shakes the button.
/// </summary>
public sealed class PexaBlockableGraphicRaycaster : BlockableGraphicRaycaster
{
    IToastPublisher _toastPublisher = null!;
    BlockUIConfig _blockUIConfig = null!;

    public void SetDependency(IToastPublisher toastPublisher, BlockUIConfig config)
    {
        _toastPublisher = toastPublisher;
        _blockUIConfig = config;
    }

    protected override void HandleBlockedClick(UIBlockData data)
    {
        if (_blockUIConfig.ReasonToAlias(data.BlockReason) is not { Length: > 0 } alias)
            return;
        _toastPublisher.Publish(new ToastModel(LabelModel.Alias(alias)));
        if (Pointers.HandlerOf<IPointerClick>(Tapped) is { } button)
            button.GetOrAdd<RefusalAnimator>().Play();
    }
}
