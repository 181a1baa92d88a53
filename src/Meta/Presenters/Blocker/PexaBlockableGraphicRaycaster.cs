using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>Answers a click on something blocked with a toast, if there is one for the reason.</summary>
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
        if (_blockUIConfig.ReasonToAlias(data.BlockReason) is { Length: > 0 } alias)
            _toastPublisher.Publish(new ToastModel(LabelModel.Alias(alias)));
    }
}
