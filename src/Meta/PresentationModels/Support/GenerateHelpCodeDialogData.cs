/*
 * Builds the two code dialogs, one for friends to join a team and one for support, and implements
 * the latter. The factory passes each dialog its dependencies, so a caller such as the desktop
 * support provider only has to enqueue the result. The support code is put together from local
 * state, with no request to a server.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Sharing;
using Pexa.Meta.Platform.Support;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Shows the code by which the support team identifies the player. Accepting sends the player's logs and opens the
/// support page.
/// </summary>
public sealed class GenerateHelpCodeDialogData(
    IShare share,
    IReadOnlyStateContainer<Player> player,
    IWorldContainer worlds,
    IUserDataSender userDataSender,
    IToastPublisher toasts,
    string helpUrl
) : GenerateCodeDialogData(share, DialogsQueuePriority.System)
{
    public override IconType Icon => IconType.Copy;
    public override ILabelModel Title => LabelModel.Alias("help_code_popup_title");
    public override ILabelModel LabelComplete => LabelModel.Alias("help_code_popup_ready");

    /// <summary>
    /// Reads the id and the world at the time of the call: player 42 gives "ID: 42 " followed by
    /// the world.
    /// </summary>
    public override IObservable<string> Generate() => Observable.Return($"ID: {player.State.PlayerId} {worlds.World}");

    public override void Accept()
    {
        // The outcome comes back through one of the two callbacks as a toast; the page below opens
        // whatever it is.
        userDataSender.CollectAndSendUserData(
            UserSupportSettings.LOG_PREFIX,
            () => ShowToast("help_logs_sent"),
            _ => ShowToast("help_logs_not_sent")
        );
        toasts.OpenInBrowser(helpUrl);
    }

    void ShowToast(string alias) => toasts.Publish(new ToastModel(LabelModel.Alias(alias)));
}

public interface IGenerateCodeDialogDataFactory
{
    GenerateCodeDialogData CreateTeamDialog();
    GenerateCodeDialogData CreateHelpDialog();
}

public sealed class GenerateCodeDialogDataFactory(
    IMediator mediator,
    Lazy<ITeamModel> teamModel,
    IReadOnlyStateContainer<Player> player,
    IWorldContainer worlds,
    IShare share,
    IToastPublisher toasts,
    IUserDataSender userDataSender,
    IAppSettings<UserSupportSettings> support
) : IGenerateCodeDialogDataFactory
{
    /// <summary>
    /// Reading the lazy value here, not on construction, leaves the team model uncreated until a
    /// team dialog needs it.
    /// </summary>
    public GenerateCodeDialogData CreateTeamDialog() =>
        new GenerateTeamCodeDialogData(share, mediator, teamModel.Value);

    public GenerateCodeDialogData CreateHelpDialog() =>
        new GenerateHelpCodeDialogData(share, player, worlds, userDataSender, toasts, support.Settings.helpUrl);
}
