/*
 * Drives the season pass screen: the track of rewards, the selection that moves over it, and the
 * buttons for buying and claiming. A subscription to RoadmapModel builds the track and fills
 * _elementsNavigator with its rewards, and the selection, the claim button and the claim checks
 * all read that one list. Until then the list is empty, so nothing can be selected and nothing
 * counts as unclaimed. The selection also runs back into the track, which scrolls to the selected
 * reward. Claiming itself is handed to the meta navigator, which opens the reward window.
 */
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Network;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public interface IFandraPassModuleModel
{
    /// <summary>The track of levels and rewards. A new one is created only when the season changes.</summary>
    IObservable<FandraPassRoadmapPresentationModel> RoadmapModel { get; }

    /// <summary>Null while there is nothing to claim.</summary>
    IObservable<IButtonModel?> ClaimAllRewardsButton { get; }
    IObservable<IButtonModel> BuyPass { get; }
    IObservable<string> BuyButtonState { get; }
    IObservable<Unit> OnExpired { get; }

    /// <summary>Whether a level has an unclaimed reward. The endless box does not count.</summary>
    IObservable<bool> HaveUnclaimedObservable { get; }
    IObservable<bool> AnyItemSelected { get; }
    FandraPassVisualModel FandraPassVisualModel { get; }
    TimerLabelModel TimeRemaining { get; }

    /// <summary>Opens the lobby, and claims all rewards that can be claimed.</summary>
    void ReturnToLobby();
    void NavigateTo(GridNavDirection direction);
    void ClickCurrentSelected();

    /// <summary>Selects the first reward that can be claimed. If there is none, nothing is selected.</summary>
    void SelectFirst();
    void Unselect();
    void ClaimAllRewards();
}

public sealed class FandraPassModuleModel(
    FandraPassServices pass,
    IItemSizeProvider itemSizes,
    IRoadmapNavigationButtonFactory navigationButtons,
    IPexaTimeDispatcher timeDispatcher,
    IFandraPassNotificatorUnit seasonBadge,
    IFandraPassRewardNotificatorUnit rewardBadges,
    ScrollsConfig scrolls
) : IFandraPassModuleModel, IInitializable, IDisposable
{
    public const string FANDRA_PASS_AVAILABLE = "GetPass";
    public const string FANDRA_PASS_PURCHASED = "Purchased";

    /// <summary>
    /// Gives the position in the track, counted from 0, of the milestone that holds a reward. Both
    /// rewards of a level share one position, and the endless box comes after all levels, at
    /// MaxLevel.
    /// </summary>
    readonly Dictionary<IFandraPassRewardPresentationModel, int> _roadmapIndexMap = [];
    readonly SelectableElementsNavigator<IFandraPassRewardPresentationModel> _elementsNavigator = CreateNavigator();
    FandraPassRoadmapPresentationModel? _track;
    /// <summary>
    /// The season that _track was built for. If the player's season has another id, the next
    /// subscription to RoadmapModel builds a new track.
    /// </summary>
    int _trackSeasonId;

    public FandraPassVisualModel FandraPassVisualModel =>
        pass.Mediator.Dispatch(new FandraPassQuery.GetFandraPassVisualInfo());
    public TimerLabelModel TimeRemaining => new(ExpirationTime);
    /// <summary>
    /// Defer reads the expiration time at each subscription, so whoever subscribes after a season
    /// change waits for the new end.
    /// </summary>
    public IObservable<Unit> OnExpired =>
        Observable.Defer(() => timeDispatcher.CallDelegateAtAsObservable(ExpirationTime)).AsSignal();
    public IObservable<bool> HaveUnclaimedObservable => pass.Following(HaveUnclaimed).DistinctUntilChanged();
    public IObservable<bool> AnyItemSelected =>
        _elementsNavigator.CurrentSelected.Select(reward => reward != null).DistinctUntilChanged();

    public IObservable<string> BuyButtonState =>
        pass
            .State.Observe(player => player.FandraPassSeason.Paid)
            .Select(isPaid => isPaid ? FANDRA_PASS_PURCHASED : FANDRA_PASS_AVAILABLE);

    public IObservable<FandraPassRoadmapPresentationModel> RoadmapModel =>
        Observable.Create<FandraPassRoadmapPresentationModel>(observer =>
        {
            if (_track == null || _trackSeasonId != pass.Season.Id)
                _track = BuildTrack();
            observer.OnNext(_track);
            return _elementsNavigator.CurrentSelected.Subscribe(reward =>
            {
                // A null reward means that the selection was cleared, and the track then stays
                // where it is.
                if (reward != null && _roadmapIndexMap.TryGetValue(reward, out var index))
                    _track.FocusItem(index);
            });
        });

    public IObservable<IButtonModel?> ClaimAllRewardsButton =>
        Observable.Create<IButtonModel?>(observer =>
        {
            // Each subscription has one button, and the same instance comes back when a reward
            // becomes claimable again. Disposing the subscription also ends the click handling.
            var button = new ButtonModel(UiKeyCommand.OptionalButton2);
            return new CompositeDisposable(
                button.OnClick.Subscribe(_ => ClaimAllRewards()),
                HaveUnclaimedObservable.Subscribe(hasAny => observer.OnNext(hasAny ? button : null))
            );
        });

    public IObservable<IButtonModel> BuyPass =>
        Observable.Create<IButtonModel>(observer =>
        {
            var button = new ButtonModel(UiKeyCommand.OptionalButton6);
            observer.OnNext(button);
            return button.OnClick.Subscribe(_ => pass.Navigator.BuyBattlePass());
        });

    DateTime ExpirationTime => pass.Mediator.Dispatch(new FandraPassQuery.GetFandraPassExpirationTime());

    public void Initialize() => seasonBadge.NewFandraPassSeasonNotificator.Consume(1);

    public void Dispose()
    {
        rewardBadges.UnclaimedFandraPassRewardNotificator.ConsumeAllActive();
        _elementsNavigator.Dispose();
    }

    public void ReturnToLobby()
    {
        pass.Navigator.ChangeModule(ModuleName.Lobby);
        ClaimAllRewards();
    }

    public void NavigateTo(GridNavDirection direction) => _elementsNavigator.MoveBy(direction);

    public void ClickCurrentSelected() => _elementsNavigator.CurrentSelected.Value?.Click();

    public void SelectFirst()
    {
        // Items follow the order of registration, so lower levels win, and the free reward comes
        // before the premium one. Unlike HaveUnclaimed, this also accepts the endless box, which
        // is last.
        if (_elementsNavigator.Items.FirstOrDefault(reward => reward.AvailableToClaim) is { } first)
            _elementsNavigator.Select(first);
        else
            Unselect();
    }

    public void Unselect() => _elementsNavigator.Unselect();

    public void ClaimAllRewards()
    {
        if (HaveUnclaimed())
            pass.Navigator.OpenFandraPassAllRewards();
    }

    /// <summary>
    /// Creates the grid for moving the selection. Each level is a line with two rewards, and the grid is rotated so
    /// that the lines follow each other from left to right.
    /// </summary>
    static SelectableElementsNavigator<IFandraPassRewardPresentationModel> CreateNavigator()
    {
        // With two elements on a line, BuildTrack has to add exactly two for each level. One too
        // few or too many would swap the free and premium sides from there on.
        var grid = new GridNavigator<IFandraPassRewardPresentationModel>(
            elementsOnLine: 2,
            enableUpDownJump: false,
            enableLeftRightJump: false,
            keepDirectionOnEmpty: true,
            rotateCounterClockwise: true,
            inverseLeftRight: false,
            enableNearestJump: false
        );
        var navigator = new SelectableElementsNavigator<IFandraPassRewardPresentationModel>(
            grid,
            new(rightFirst: true)
        );
        navigator.SetOnSelected(reward => reward.SetHighlighted(true));
        navigator.SetOnDeselected(reward => reward.SetHighlighted(false));
        return navigator;
    }

    /// <summary>
    /// The type check leaves out the endless box, so a claimable box alone neither shows the claim
    /// button nor opens the reward window.
    /// </summary>
    bool HaveUnclaimed() =>
        _elementsNavigator.Items.Any(reward =>
            reward is { RewardType: FandraPassRewardType.Default, AvailableToClaim: true }
        );

    FandraPassRoadmapPresentationModel BuildTrack()
    {
        _trackSeasonId = pass.Season.Id;
        // The rewards of the former track must go first, or the selection could still reach models
        // that the new track doesn't contain.
        _elementsNavigator.Clear();
        _roadmapIndexMap.Clear();

        var rewards = pass.Mediator.Dispatch(new FandraPassQuery.GetAllRewards());
        var milestones = new List<IFandraPassMilestonePresentationModel>();
        foreach (var level in Enumerable.Range(1, pass.MaxLevel))
        {
            var milestone = new FandraPassDoubleRewardMilestonePresentationModel(level, rewards, pass);
            Register(milestone.FreeReward);
            Register(milestone.PremiumReward);
            milestones.Add(milestone);
        }

        var box = new FandraPassLootBoxMilestonePresentationModel(pass);
        // The box has a single reward. The empty element takes the free place on its line, so the
        // box lands on the premium side.
        _elementsNavigator.AddEmptyElementToTheEnd();
        Register(box.Reward);
        milestones.Add(box);
        return new(milestones, itemSizes, pass, navigationButtons, scrolls);

        void Register(IFandraPassRewardPresentationModel reward)
        {
            // A milestone joins the list only after its rewards are registered, so the count is
            // its future position: with two milestones in the list, the rewards of level 3 get
            // index 2. Registering them after the Add would make each index one too high.
            _roadmapIndexMap[reward] = milestones.Count;
            _elementsNavigator.AddElementToTheEnd(reward);
        }
    }
}
