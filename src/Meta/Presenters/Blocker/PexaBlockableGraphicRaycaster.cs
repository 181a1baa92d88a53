using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>Answers a click on something blocked, if the reason has a toast: that says why, and the button shakes its head.</summary>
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
