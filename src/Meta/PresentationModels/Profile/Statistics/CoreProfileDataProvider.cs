/*
 * Feeds a player's card with data that can be swapped during a match. Update stores the profile
 * and name, chooses the pickup to show, and then raises one event. Each observable gives its
 * current value on subscription and reads it again after that event. The plain properties read the
 * same fields, but nothing announces their changes.
 */
using Engine.Entities;
using Pexa.Client.UI.BattleUI;
using Pexa.Meta.Models.Customization;
using Name = Pexa.Common.Player.Name;
using PickupSkin = Pexa.Common.Player.PickupSkin;
using SocialProfile = Pexa.Common.Player.SocialProfile;

namespace Pexa.Meta.PresentationModels;

/// <summary>The profile of any player in a match, with the one toy that their card shows.</summary>
public sealed class CoreProfileDataProvider(IMediator mediator, HeroCardConfig config) : IProfileDataProvider
{
    const int NoPickup = -1;
    readonly ReactiveEvent<Unit> _onUpdate = new();
    /// <summary>
    /// Reused by each Update and emitted as the same instance, so a subscriber that keeps it sees
    /// its contents change. It is empty before the first Update and holds one pickup afterwards.
    /// </summary>
    readonly List<PickupModel> _cachedList = [];
    SocialProfile _socialProfile;
    Name _name;

    public int WinsCount => _socialProfile.Victories;
    public int TotalGamesPlayed => _socialProfile.Matches;
    public int KnockoutsCount => _socialProfile.Knockouts;
    public int OrtellPathLevel => _socialProfile.OrtellPath;
    public FixedString64 PlayerDisplayName => _name.Value;
    public int AvatarPath => _socialProfile.AvatarId;
    public int BackgroundPath => _socialProfile.BackgroundId;
    public int FramePath => _socialProfile.FrameId;
    public int StylePoints => _socialProfile.StylePoints;
    public IObservable<FixedString64> PlayerDisplayNameObservable => _onUpdate.NowAndOnEach(() => PlayerDisplayName);
    public IObservable<int> AvatarPathObservable => _onUpdate.NowAndOnEach(() => AvatarPath);
    public IObservable<int> BackgroundPathObservable => _onUpdate.NowAndOnEach(() => BackgroundPath);
    public IObservable<int> FramePathObservable => _onUpdate.NowAndOnEach(() => FramePath);
    public IObservable<int> OrtellPathLevelObservable => _onUpdate.NowAndOnEach(() => OrtellPathLevel);
    public IObservable<IReadOnlyList<PickupModel>> Pickups => _onUpdate.NowAndOnEach(() => _cachedList);

    /// <summary>
    /// Replaces the player. The view must bind the card again afterwards, since some of its values are not observable.
    /// </summary>
    /// <param name="hazard">What the card shows in place of the toy, if anything.</param>
    public void Update(
        SocialProfile socialProfile,
        Name name,
        PickupSkin pickupSkin,
        EnvironmentDeathCardData? hazard = null
    )
    {
        _socialProfile = socialProfile;
        _name = name;
        _cachedList.Clear();
        var bareHands = config.GetDefaultPickupModel();
        // A hazard takes precedence over the player's pickup. It is shown as a copy of the default
        // model with its own picture and caption, so the configured model stays unchanged.
        _cachedList.Add(
            hazard == null
                ? FindPickup(pickupSkin) ?? bareHands
                : bareHands with
                {
                    ImagePath = hazard.IconPath,
                    Alias = hazard.Caption,
                }
        );
        // Raised last, because subscribers read the fields and the list during the event and would
        // otherwise get the previous player's data.
        _onUpdate.Raise();
    }

    /// <summary>
    /// Returns null when the player holds no pickup or no default exists for its id; Update then
    /// shows the default model from the config.
    /// </summary>
    PickupModel? FindPickup(PickupSkin skin)
    {
        if (skin.PickupId == NoPickup)
            return null;

        // The skin may belong to any pickup's list; it is not checked against PickupId. An unknown
        // skin falls back to the default look of the pickup with that id.
        var isKnown = mediator
            .Dispatch(new CustomizationQuery.GetAllPickupSkins())
            .Values.Any(ids => ids.Contains(skin.SkinId));
        return isKnown
            ? mediator.Dispatch(new CustomizationQuery.GetPickupById(skin.SkinId))
            : mediator.Dispatch(new CustomizationQuery.GetDefaultPickups()).GetValueOrDefault(skin.PickupId);
    }
}
