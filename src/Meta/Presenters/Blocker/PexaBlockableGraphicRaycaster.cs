/*
 * Looks up the text alias for the reason of a block, then publishes a toast with it and plays the
 * refusal sound. SetDependency has to be called before the first blocked click.
 */
using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>Answers a click on something blocked with a toast, if there is one for the reason.</summary>
public sealed class PexaBlockableGraphicRaycaster : BlockableGraphicRaycaster
{
    IToastPublisher _toastPublisher = null!;
    BlockUIConfig _blockUIConfig = null!;
    IMetaAudioPlayer _audio = null!;

    public void SetDependency(IToastPublisher toastPublisher, BlockUIConfig config, IMetaAudioPlayer audio)
    {
        _toastPublisher = toastPublisher;
        _blockUIConfig = config;
        _audio = audio;
    }

    protected override void HandleBlockedClick(UIBlockData data)
    {
        // A null or empty alias means that the click gets neither toast nor sound.
        if (_blockUIConfig.ReasonToAlias(data.BlockReason) is not { Length: > 0 } alias)
            return;
        _toastPublisher.Publish(new ToastModel(LabelModel.Alias(alias)));
        _audio.PlayOneShotSound(_blockUIConfig.RefusedSound);
    }
}
