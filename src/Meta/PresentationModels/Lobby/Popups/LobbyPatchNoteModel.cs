/*
 * Compares the index of the current notes with the one stored in the server variables, and queues
 * a scrollable message when they differ. The index is stored even if nothing is shown, so the next
 * change of index finds an earlier value and does lead to a message.
 */
using System.Globalization;
using Pexa.Meta.Models.SeasonEvent;
using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows each set of patch notes once to each player, even if they change the device. New
/// players don't see the present notes.</summary>
public sealed class LobbyPatchNoteModel(
    IDialogDataQueue<DialogData> dialogs,
    IServerVariablesHolder variables,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state
) : IInitializable
{
    public const string KEY = "CVE";

    public void Initialize()
    {
        var lastShown = variables.HasKey(KEY) ? variables.GetVariable(KEY) : null;
        // Invariant formatting matters because the text is compared with a stored one.
        var index = mediator.Dispatch(new MainMenuQuery.GetPatchnotesIndex()).ToString(CultureInfo.InvariantCulture);
        if (lastShown == index)
            return;

        variables.SetVariable(KEY, index);
        // With nothing stored, 0 matches show nothing and 3 matches show the notes. With "4"
        // stored and index 5, the match count doesn't matter.
        if (lastShown != null || state.State.BattleData.NumberOfGames > 0)
            Show(mediator.Dispatch(new MainMenuQuery.GetPatchPopupInfo()));
    }

    void Show(EventPopupInfo notes)
    {
        var ok = new ButtonPresentationModel(
            ButtonType.Primary,
            LabelModel.Alias(notes.RightButtonAlias ?? ButtonPresentationModel.BUTTON_OK),
            UiKeyCommand.Confirm
        );
        dialogs.Enqueue(
            new MessageScrollPopupData(
                LabelModel.Alias(notes.Title),
                LabelModel.Alias(notes.Description),
                new PoolableButtonsPresentationModel(ok),
                closeOnBackgroundClick: true
            )
        );
    }
}
