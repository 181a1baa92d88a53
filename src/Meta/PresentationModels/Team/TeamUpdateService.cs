/*
 * Listens to the team model's updates while the network is up and answers each reason with a
 * toast, a dialog or a change to matchmaking. Who joined or left is found by comparing the members
 * of the new team with those of the previous one.
 */
using Kestro.Networking;
using Kestro.UI.Base;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Network;
using pexaDTO;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Tells the player who has joined or left the team, and stops the search for a match when the team can't continue it.
/// </summary>
public sealed class TeamUpdateService(
    INetworkConnectionStateObserver connection,
    IDarkPocketState darkPocket,
    ITeamModel teamModel,
    IDialogDataQueue<DialogData> dialogs,
    ITeamDialogsFactory teamDialogs,
    IToastPublisher toasts,
    IMatchmakingProvider matchmaking
) : OnlineNetworkService(connection, darkPocket, disposeInDarkPocket: true)
{
    /// <summary>
    /// The subscription goes into the given disposable so that the base class can end it. If it
    /// outlived the connection, the next one would add a second subscriber and repeat each message.
    /// </summary>
    protected override void OnNetworkEstablished(CompositeDisposable disposable) =>
        disposable.Add(teamModel.OnUpdateTeam.Subscribe(change => OnUpdate(change.Update, change.Previous)));

    void OnUpdate(BattleTeamUpdate update, BattleTeam? previous)
    {
        switch (update.Reason)
        {
            case BattleTeamUpdateReason.TeamSomebodyJoined:
                Toast("teammate_joined_toast", FindMissingMember(update.Team, previous)?.Name ?? "");
                break;
            case BattleTeamUpdateReason.TeamSomebodyLeaved:
                OnLeft(update.Team, previous);
                break;
            case BattleTeamUpdateReason.TeamYouKicked:
                dialogs.Enqueue(teamDialogs.CreateYourKickedDialogData());
                TryLeaveMatchmaking();
                break;
            // Shows nothing: if the host left, the dialog came with the update before this one.
            case BattleTeamUpdateReason.TeamDisposed:
                TryLeaveMatchmaking();
                break;
            case BattleTeamUpdateReason.TeamLeavedMatchmaker:
                matchmaking.TryRestartOrLeave();
                break;
        }
    }

    void OnLeft(BattleTeam? team, BattleTeam? previous)
    {
        // The owner and the leaver's name are known only from the previous team, so nothing can be
        // reported without it.
        if (!previous.HasTeam())
        {
            Log.Error("Cant show host left popup. There is no team.");
            return;
        }

        // A team ends with its host. The server says so next, and that stops the search.
        if (!team.ContainsPlayerId(previous.Owner))
        {
            dialogs.Enqueue(teamDialogs.CreateHostLeftDialogData(previous.GetTeamPlayerById(previous.Owner).Name));
            return;
        }
        if (FindMissingMember(previous, team) is { Name.Length: > 0 } leaver)
            Toast("teammate_exit_toast", leaver.Name);
        else
            Log.Error("There is no leaved player");
        // Also reached when no leaver was found, because the search has to stop either way.
        TryLeaveMatchmaking();
    }

    void TryLeaveMatchmaking()
    {
        if (matchmaking.InMatchmaking.Value)
            matchmaking.LeaveMatchmaking();
    }

    void Toast(string alias, string name) =>
        toasts.Publish(new ToastModel(LabelModel.Alias(alias, TextPic.Escape(name))));

    /// <summary>
    /// The order of the arguments sets the direction. With members 1 and 2 before and 1, 2 and 3
    /// now, (new, old) finds 3 and (old, new) finds null. If several are missing, only the first is
    /// returned.
    /// </summary>
    static BattleTeamMember? FindMissingMember(BattleTeam? team, BattleTeam? other) =>
        team?.Members.FirstOrDefault(member => !other.ContainsPlayerId(member.Id));
}
