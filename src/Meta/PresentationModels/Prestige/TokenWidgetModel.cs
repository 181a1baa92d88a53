using TokenBars = (
    Pexa.Meta.PresentationModels.IProgressBarPresentationModel Main,
    Pexa.Meta.PresentationModels.IProgressBarPresentationModel? Gain
);

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Shows the points towards the next prestige token, and how many tokens were claimed of the daily limit.
/// </summary>
public interface ITokenWidgetModel
{
    /// <summary>The progress bar, and a second one that animates newly won points; null when none were won.</summary>
    IObservable<TokenBars> BarModels { get; }
    IObservable<LabelModel> ClaimedLabel { get; }
    IObservable<ITimerLabelModel> TimeLabel { get; }
    TooltipData TooltipData { get; }

    /// <summary>
    /// The state of the view. It has no value on subscription, so subscribe before <see cref="BarModels"/> and
    /// <see cref="ClaimedLabel"/>.
    /// </summary>
    IObservable<string> State { get; }

    /// <summary>
    /// Fires when the bar is full. Call <see cref="UpdateBarState"/> when the animation of the token has ended.
    /// </summary>
    IObservable<(int Points, string State)> ClaimTokenAnimation { get; }
    void UpdateBarState();

    /// <summary>
    /// Returns the number of new tokens for which <see cref="ClaimTokenAnimation"/> did not fire, since their points
    /// were exchanged as soon as they were won. Each token is returned once.
    /// </summary>
    int TakeUnseenTokens();
}

/// <summary>Only displays the state; <see cref="PrestigePointsService"/> makes the exchange.</summary>
/// <param name="allowedProgressState">Whether newly won points are animated.</param>
public sealed class TokenWidgetModel(
    IReadOnlyStateContainer<Player> container,
    IMediator mediator,
    bool allowedProgressState
) : ITokenWidgetModel
{
    public const string TOOLTIP_BODY = "tooltip_token_progress";
    public const string TOOLTIP_HEADER = "tooltip_token_header";
    public const string MAX_ALIAS = "token_max";
    public const string MAX_STATE = "Max";
    public const string DEFAULT_STATE = "Progress";

    readonly ReactiveEvent<string> _state = new();
    readonly ReactiveEvent<Unit> _updateBarEvent = new();
    readonly ReactiveEvent<(int, string)> _claimToken = new();
    bool _claimInPrevState;
    int _seenTokens = container.State.PlayerProgress.PrestigeTokensClaimed;

    public IObservable<string> State => _state;
    public IObservable<(int Points, string State)> ClaimTokenAnimation => _claimToken;

    public TooltipData TooltipData =>
        new DescriptionTooltipData(
            LabelModel.Alias(TOOLTIP_HEADER),
            LabelModel.Alias(TOOLTIP_BODY),
            DescriptionTooltipSizeType.Small
        );

    public IObservable<TokenBars> BarModels =>
        Observable.Create<TokenBars>(observer =>
        {
            var points = container.Observe(player => player.PlayerProgress.PrestigeTokenPoints).StartWith(Points);
            var newDays = ClaimedCounts.Pairwise().Where(count => count.Old != 0 && count.New == 0).AsSignal();
            return new CompositeDisposable(
                points.Pairwise().Subscribe(pair => Update(observer, pair.Old, pair.New)),
                newDays.Merge(_updateBarEvent).Subscribe(_ => Update(observer, Points, Points))
            );
        });

    public IObservable<LabelModel> ClaimedLabel =>
        Observable.Create<LabelModel>(observer =>
            ClaimedCounts.Subscribe(claimed =>
            {
                var isMax = claimed == Limit;
                observer.OnNext(
                    isMax ? LabelModel.Alias(MAX_ALIAS) : LabelModel.Literal(ProgressText.Of(claimed, Limit))
                );
                _state.Raise(isMax ? MAX_STATE : DEFAULT_STATE);
            })
        );

    public IObservable<ITimerLabelModel> TimeLabel =>
        container
            .Observe(player => player.PlayerProgress.PrestigeTokenClaimedNextRefreshTime.Value)
            .Select(time => new TimerLabelModel(DateTime.UnixEpoch.AddMilliseconds(time)));

    IObservable<int> ClaimedCounts => container.Observe(player => player.PlayerProgress.PrestigeTokensClaimed);
    int Points => container.State.PlayerProgress.PrestigeTokenPoints;
    int Claimed => container.State.PlayerProgress.PrestigeTokensClaimed;
    int Cost => mediator.Dispatch(new PrestigeQuery.GetTokenCostForPoints());
    int Limit => mediator.Dispatch(new PrestigeQuery.GetDailyTokenLimit());

    public void UpdateBarState() => _updateBarEvent.Raise();

    public int TakeUnseenTokens()
    {
        var unseen = Math.Max(0, Claimed - _seenTokens);
        _seenTokens += unseen;
        return unseen;
    }

    void Update(IObserver<TokenBars> observer, int previous, int current)
    {
        var isAnimated = allowedProgressState && previous != current;
        if (isAnimated && _claimInPrevState)
        {
            // This change is the exchange itself, which takes the points away while the token's animation still runs.
            _claimInPrevState = false;
            return;
        }

        var isFull = current >= Cost;
        if (Claimed >= Limit && (isFull || !isAnimated))
        {
            observer.OnNext((Bar(1, 1), null));
            _state.Raise(MAX_STATE);
            return;
        }
        if (!isAnimated)
        {
            observer.OnNext((Bar(current, Cost), null));
            return;
        }

        observer.OnNext((Bar(previous, Cost), new ProgressBarWithAnimationPresentationModel(previous, current, Cost)));
        if (!isFull)
            return;
        _seenTokens++;
        _claimToken.Raise((current, Claimed == Limit ? MAX_STATE : ""));
        _claimInPrevState = true;
    }

    static ProgressBarPresentationModel Bar(int value, int max) => new(value, max, state: "Default");
}
