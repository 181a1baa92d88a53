/*
 * Presents one member, chosen by playerId, from the player's state and the team model. The name
 * and the flags are worked out on each read and announce no change; Status is the one that follows
 * the team. Clicks change nothing here but are raised as events, which a subscriber has to carry
 * out.
 */
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

public enum TeamPlayerMatchingStatusState
{
    Default,
    Waiting,
    Ready,
}

/// <summary>The label above a member of the team, with their name, status and buttons.</summary>
public interface ITeamPlayerStatusPresentationModel
{
    bool Host { get; }
    bool LocalPlayer { get; }

    /// <summary>The member's name; null for the local player.</summary>
    ILabelModel? PlayerNameLabel { get; }
    bool LeaveButtonState { get; }
    bool KickButtonState { get; }

    /// <summary>
    /// Whether the member is ready. <see cref="TeamPlayerMatchingStatusState.Default"/> until someone in the team is.
    /// </summary>
    IObservable<TeamPlayerMatchingStatusState> Status { get; }
    IObservable<Unit> OnLeave { get; }
    IObservable<Unit> OnKick { get; }
    IObservable<bool> OnKickStateChange { get; }

    /// <summary>Kicks the member or, for the local player, leaves the team.</summary>
    void ClickKickButton();
    void SelectedToKick(bool state);
}

public sealed class TeamPlayerStatusPresentationModel(
    long playerId,
    IReadOnlyStateContainer<Player> player,
    ITeamModel teamModel
) : ITeamPlayerStatusPresentationModel
{
    readonly ReactiveEvent<Unit> _onLeave = new(),
        _onKick = new();
    readonly ReactiveEvent<bool> _onKickStateChange = new();

    /// <summary>
    /// Without a team the owner is null, which equals no id, so the result is false.
    /// </summary>
    public bool Host => Team?.Owner == playerId;
    public bool LocalPlayer => player.State.PlayerId == playerId;
    public ILabelModel? PlayerNameLabel => LocalPlayer ? null : MemberName();
    public bool LeaveButtonState => LocalPlayer;
    /// <summary>
    /// With host 1 and guest 2, the host's device shows the button above 2, and the guest's device
    /// shows none.
    /// </summary>
    public bool KickButtonState => !LocalPlayer && Team.IsLocalPlayerOwner(player.State);
    public IObservable<TeamPlayerMatchingStatusState> Status => teamModel.Team.Select(StatusIn);
    public IObservable<Unit> OnLeave => _onLeave;
    public IObservable<Unit> OnKick => _onKick;
    public IObservable<bool> OnKickStateChange => _onKickStateChange;

    pexaDTO.BattleTeam? Team => teamModel.Team.Value;

    public void ClickKickButton() => (LocalPlayer ? _onLeave : _onKick).Raise();

    public void SelectedToKick(bool state) => _onKickStateChange.Raise(state);

    /// <summary>
    /// Gives null for someone who is no longer in the team, so a missing name doesn't prove that
    /// this is the local player.
    /// </summary>
    LabelModel? MemberName()
    {
        if (Team.ContainsPlayerId(playerId))
            return LabelModel.Literal(Team.GetTeamPlayerById(playerId).Name);
        Log.Info($"[PEXA-11405] Can't show player status for {playerId}, team size: {Team?.Members.Count ?? 0}");
        return null;
    }

    TeamPlayerMatchingStatusState StatusIn(pexaDTO.BattleTeam? team)
    {
        // Membership is checked first because the lookup below needs the member to be there. If 1
        // is ready and 2 is not, their labels show Ready and Waiting; a member who has gone falls
        // back to Default.
        if (!team.IsMatchmakingPreparationState() || !team.ContainsPlayerId(playerId))
            return TeamPlayerMatchingStatusState.Default;
        return team.GetTeamPlayerById(playerId).Ready
            ? TeamPlayerMatchingStatusState.Ready
            : TeamPlayerMatchingStatusState.Waiting;
    }
}
