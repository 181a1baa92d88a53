/*
 * Answers the card's questions about the local player from three sources: the state container for
 * name, items and style points, the social profile for statistics, and mediator queries for the
 * roadmap level and toys. Values are computed on each read, so nothing here has to be kept in
 * step. Initialize must run for the statistics to be requested, and Dispose ends the wait for the
 * connection.
 */
using Engine.Entities;
using Pexa.Meta.Models.Customization;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>The profile of the local player. The statistics are 0 until the server has sent them.</summary>
public sealed class PlayerStateProfileDataProvider(
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IPlayerSocialProfile socialProfile,
    HeroCardConfig config,
    INetworkConnectionStateObserver connection
) : IProfileDataProvider, IInitializable, IDisposable
{
    IDisposable? _waiting;

    public int WinsCount => socialProfile.CurrentProfile.Statistic?.Victories ?? 0;
    public int TotalGamesPlayed => socialProfile.CurrentProfile.Statistic?.Matches ?? 0;
    public int KnockoutsCount => socialProfile.CurrentProfile.Statistic?.Knockouts ?? 0;
    public int OrtellPathLevel => mediator.Dispatch(new RoadmapQuery.GetRoadmapLevel(StylePoints));
    public FixedString64 PlayerDisplayName => state.State.DisplayNameText;
    public int AvatarPath => state.State.PlayerCustomization.AvatarId;
    public int BackgroundPath => state.State.PlayerCustomization.BackgroundId;
    public int FramePath => state.State.PlayerCustomization.FrameId;
    public int StylePoints => state.State.PlayerProgress.StylePoints;
    /// <summary>
    /// The rename counter is the trigger and the name is read afterwards, so a new name reaches
    /// observers only if the counter changes with it.
    /// </summary>
    public IObservable<FixedString64> PlayerDisplayNameObservable =>
        state.Observe(player => player.Counters.NicknameChangeCounter).Select(_ => PlayerDisplayName);
    public IObservable<int> AvatarPathObservable => state.Observe(player => player.PlayerCustomization.AvatarId);
    public IObservable<int> BackgroundPathObservable =>
        state.Observe(player => player.PlayerCustomization.BackgroundId);
    public IObservable<int> FramePathObservable => state.Observe(player => player.PlayerCustomization.FrameId);
    /// <summary>
    /// The level is derived from style points, so a gain in points can emit the same level again.
    /// </summary>
    public IObservable<int> OrtellPathLevelObservable =>
        state.Observe(player => player.PlayerProgress.StylePoints).Select(_ => OrtellPathLevel);
    public IObservable<IReadOnlyList<PickupModel>> Pickups =>
        state.Observe(player => player.PlayerCustomization).Select(ListPickups);

    /// <summary>
    /// The request has to wait for a connection. The player id is read only then, and the inner
    /// Subscribe consumes the command's result.
    /// </summary>
    public void Initialize() =>
        _waiting = connection
            .WhenEstablished()
            .Subscribe(_ =>
                mediator.Dispatch(new PlayerDataCommands.UpdateSocialProfile(state.State.PlayerId)).Subscribe()
            );

    public void Dispose() => _waiting?.Dispose();

    List<PickupModel> ListPickups(PlayerCustomization customization)
    {
        // Skin ids of all groups in one sequence. A slot whose skin is not among them is dropped
        // before GetPickupById is asked about it.
        var known = mediator.Dispatch(new CustomizationQuery.GetAllPickupSkins()).Values.SelectMany(ids => ids);
        var pickups = customization
            .PickupsList.Where(slot => !slot.IsEmpty() && known.Contains(slot.Skin))
            .Select(slot => mediator.Dispatch(new CustomizationQuery.GetPickupById(slot.Skin)))
            .Where(pickup => !pickup.IsDefault)
            .ToList();

        // Default toys were filtered out above and return here under one of two rules. With the
        // setting on, each class without a toy gets its default: if defaults exist for three
        // classes and the player wears a toy for one, two are added. With it off, worn toys stand
        // alone, and one configured default fills an otherwise empty list.
        if (config.ShowDefaultPickups)
        {
            foreach (var defaultPickup in mediator.Dispatch(new CustomizationQuery.GetDefaultPickups()).Values)
                if (!pickups.Exists(pickup => pickup.ClassType == defaultPickup.ClassType))
                    pickups.Add(defaultPickup);
        }
        else if (pickups.Count == 0)
            pickups.Add(config.GetDefaultPickupModel());

        return pickups;
    }
}
