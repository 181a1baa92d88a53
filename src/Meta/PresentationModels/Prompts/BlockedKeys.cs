/*
 * Joins the UI blocker to key input, so that a refused key press is explained by a toast and a
 * sound. Initialize starts listening and Dispose stops it.
 */
using Kestro.UIBlocker;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Prompts;

/// <summary>
/// Shows a toast with the reason when the player presses a key whose button is blocked, as a click on that button does.
/// </summary>
public sealed class BlockedKeys(
    IUIBlockerDataProvider blocker,
    BlockUIConfig config,
    ICommonInputProvider input,
    IPromptButtonsProvider prompts,
    IToastPublisher toasts,
    IMetaAudioPlayer audio
) : IInitializable, IDisposable
{
    static readonly UiKeyCommand[] Keys =
    [
        UiKeyCommand.Back,
        UiKeyCommand.LeftSection,
        UiKeyCommand.RightSection,
        UiKeyCommand.ModuleUp,
        UiKeyCommand.ModuleDown,
        UiKeyCommand.OptionalButton2,
        UiKeyCommand.OptionalButton3,
        UiKeyCommand.OptionalButton5,
        UiKeyCommand.OptionalButton6,
    ];

    IDisposable? _subscription;

    /// <summary>
    /// Switch drops the key subscription of the previous block, so a toast names the current
    /// reason. No block, or a reason without an alias, maps to Never, which keeps the keys silent.
    /// </summary>
    public void Initialize() =>
        _subscription = blocker
            .CurrentItem.Select(block => block == null ? null : config.ReasonToAlias(block.BlockReason))
            .Select(alias => alias == null ? Observable.Never<string>() : UnhandledKeys.Select(_ => alias))
            .Switch()
            .Subscribe(alias =>
            {
                toasts.Publish(new ToastModel(LabelModel.Alias(alias)));
                audio.PlayOneShotSound(config.RefusedSound);
            });

    public void Dispose() => _subscription?.Dispose();

    /// <summary>
    /// A key counts as unhandled if no registered button has it at the moment of the press. With no
    /// buttons registered, All is true and each listed key qualifies.
    /// </summary>
    IObservable<Unit> UnhandledKeys =>
        Keys.Select(key => $"{key}")
            .Select(key =>
                input.ObserveInputAction(key).Where(_ => prompts.PromptButtons.All(button => button.Key != key))
            )
            .Merge()
            .AsSignal();
}
