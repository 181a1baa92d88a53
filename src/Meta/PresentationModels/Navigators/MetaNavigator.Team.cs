/*
 * Queues the dialogs for leaving a team and for kicking a teammate, and passes the fight button on
 * to matchmaking. What the player decides comes back through callbacks.
 */
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

public sealed partial class MetaNavigator
{
    public IObservable<bool> OnFightButtonClick() => matchmaking.Value.OnFightButtonClick();

    public void LeaveTeam(Action<bool>? callback = null, bool soloMode = false) =>
        dialogQueue.Enqueue(
            teamDialogs.Value.CreateLeaveDialogData(hasLeft =>
            {
                callback?.Invoke(hasLeft);
                // Solo mode is set only after the team was really left; a cancelled dialog keeps
                // the game mode.
                if (hasLeft && soloMode)
                    gameMode.Value.SetGameMode(BattleGameMode.SoloMode);
            })
        );

    public void KickTeammate(long playerId, Action<bool>? onClose = null)
    {
        var team = teamModel.Value.Team.Value;
        // For a player outside the team only a warning is logged, and onClose isn't called.
        if (team.ContainsPlayerId(playerId))
            dialogQueue.Enqueue(teamDialogs.Value.CreateKickPlayerDialogData(playerId, onClose));
        else
            Log.Warning(
                $"[PEXA-11405] Player with id {playerId} is not team memeber, team size: {team?.Members.Count ?? 0}"
            );
    }
}
