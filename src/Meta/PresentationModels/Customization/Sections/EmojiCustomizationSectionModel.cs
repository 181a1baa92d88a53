/*
 * Fills the wheel section with emoji in rows of fixed length, and adds a looping preview of the
 * selected one.
 */
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public sealed class EmojiCustomizationSectionModel(
    IScreenUtils screenUtils,
    IMediator mediator,
    IReadOnlyStateContainer<Player> stateContainer,
    IWheelCustomizationCardFactory cardFactory,
    IItemSizeProvider sizes,
    IDialogDataQueue dialogs,
    ILocalizationProvider localization,
    ICustomizationEmojiNotificatorUnit badges
) : BaseWheelCustomizationSectionModel(screenUtils, sizes, stateContainer, dialogs, cardFactory, mediator, localization)
{
    const int CARDS_IN_ONE_LINE = 4;

    public override CustomizationWheelType WheelCustomizationType => CustomizationWheelType.Emoji;
    /// <summary>
    /// The cast requires the card factory to return emoji cards for this wheel type; any other card
    /// ends the stream with an error.
    /// </summary>
    public override IObservable<IEmojiPlayModel?> EmojiPlayModel =>
        SelectedCard.Cast<IEmojiCardPresentationModel>().Select(Looped);

    protected override IEnumerable<int> AllItems => Mediator.Dispatch(new CustomizationQuery.GetAllEmoji());
    /// <summary>
    /// Rows hold four cards at every aspect, so a change of aspect needs no rebuild.
    /// </summary>
    protected override IObservable<bool> OnUpdateAspect => Observable.Empty<bool>();

    public override int GetItemsOnOneLine() => CARDS_IN_ONE_LINE;

    /// <summary>
    /// Badges are consumed on leaving the tab, so they last while the player looks through it.
    /// </summary>
    public override void OnDeselectSection() => badges.ConsumeAll();

    static EmojiPlayModel Looped(IEmojiCardPresentationModel card)
    {
        // An emoji without an animation is given None, so the preview doesn't ask for a loop that
        // the emoji lacks.
        var emoji = card.EmojiImage.EmojiModel;
        var animation = emoji.HasAnimation ? EmojiCardAnimationType.Loop : EmojiCardAnimationType.None;
        return new(new EmojiImagePresentationModel(emoji, animation), loop: true);
    }
}
