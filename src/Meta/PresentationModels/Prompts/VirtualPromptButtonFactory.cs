/*
 * Creates prompt buttons and hands them the shared blocker and prompt registry, so that callers
 * supply only what differs per button. It also turns a click sound type into a ready action, which
 * keeps the audio player and the sound settings out of the buttons. Creating a button registers
 * nothing yet: that happens on subscription, or through Enable or DisplayButton for a decorative
 * one.
 */
using Engine.Scenes;
using Kestro.UIBlocker;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.Prompts;

public interface IVirtualPromptButtonFactory
{
    /// <param name="clickSoundType">The sound of a press; null for none.</param>
    IVirtualPromptButton Create(
        UiKeyCommand key,
        bool repeatOnHold,
        SceneObject blockableHolder,
        BottomPanelHintInfo? bottomPanelHintInfo = null,
        ClickSoundType? clickSoundType = null
    );

    IVirtualDecorativePromptButton CreateDecorativeVirtualButton(
        DecorativeKey decorativeKey,
        BottomPanelHintInfo? bottomPanelHintInfo
    );
}

public sealed class VirtualPromptButtonFactory(
    IUIBlockerDataProvider blocker,
    IPromptButtonsProvider prompts,
    IMetaAudioPlayer audioPlayer,
    ButtonSoundsConfig sounds
) : IVirtualPromptButtonFactory
{
    public IVirtualPromptButton Create(
        UiKeyCommand key,
        bool repeatOnHold,
        SceneObject blockableHolder,
        BottomPanelHintInfo? bottomPanelHintInfo = null,
        ClickSoundType? clickSoundType = null
    )
    {
        Action? playClick = null;
        if (clickSoundType is { } type)
        {
            // The sound is looked up at creation, so a type missing from the settings throws here
            // and not at the first press. With no type, playClick stays null and the button is
            // silent.
            var sound = sounds.GetSound(type);
            playClick = () => audioPlayer.PlayOneShotSound(sound);
        }
        return new VirtualPromptButton(
            key,
            repeatOnHold,
            blockableHolder,
            bottomPanelHintInfo,
            playClick,
            blocker,
            prompts
        );
    }

    public IVirtualDecorativePromptButton CreateDecorativeVirtualButton(
        DecorativeKey decorativeKey,
        BottomPanelHintInfo? bottomPanelHintInfo
    ) => new VirtualDecorativePromptButtom(decorativeKey, bottomPanelHintInfo, blocker, prompts);
}
