using Pexa.Meta.Models.CommonElements;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The window that is open during the search for a match, with tips and jokes. Whoever opens it must stop the search
/// and close it.
/// </summary>
public sealed class SearchWindowDialogData(IMediator mediator, IMatchmakingProvider matchmaking) : FullScreenPopupData
{
    public const string DEFAULT_LOADING_TEXT = "deafult_loading_text";

    readonly ReactiveEvent<Unit> _onCancelMatchmaking = new();
    readonly ReactiveProperty<int> _currentTipIndex = new();
    int _lastDirection = 1;

    public override FullScreenDialogType DialogType => FullScreenDialogType.SearchWindow;
    public IObservable<Unit> OnCancelMatchmaking => _onCancelMatchmaking;

    /// <summary>Whether the player can still cancel, which ends when a match is found.</summary>
    public IObservable<bool> CanCancel => matchmaking.IsLaunching.Select(isLaunching => !isLaunching);

    public IObservable<ILabelModel?> GameModeName =>
        matchmaking.InMatchmaking.Select(
            ILabelModel? (isSearching) =>
                isSearching && matchmaking.GetCurrentMatchmakingOptions() is { } options
                    ? LabelModel.Alias(options.QueueName)
                    : null
        );

    /// <summary>The jokes, one after the other. The first one appears after one period.</summary>
    public IObservable<ILabelModel> CurrentLoadingText =>
        Observable.Defer(JokeAliases).Select(alias => LabelModel.Alias(alias));

    /// <summary>The tip on display. It advances by itself, in the direction that the player chose last.</summary>
    public IObservable<TipAliases> CurrentTip =>
        Observable.Using(
            () =>
                Streams
                    .Every(mediator.Dispatch(new MainMenuQuery.GetTipsTimeToShow()))
                    .Subscribe(_ => MoveTip(_lastDirection)),
            _ => _currentTipIndex.Where(_ => Tips.Count > 0).Select(index => Tips[index])
        );

    IReadOnlyList<TipAliases> Tips => field ??= [.. mediator.Dispatch(new MainMenuQuery.GetTips())];

    public void NextTip() => MoveTip(1);

    public void PrevTip() => MoveTip(-1);

    public void CancelMatchmaking() => _onCancelMatchmaking.Raise();

    void MoveTip(int direction)
    {
        if (Tips.Count == 0)
            return;
        _lastDirection = direction;
        _currentTipIndex.Value = (_currentTipIndex.Value + direction + Tips.Count) % Tips.Count;
    }

    IObservable<string> JokeAliases()
    {
        var period = mediator.Dispatch(new MainMenuQuery.GetJokeTooltipTimeToShow());
        var jokes = mediator.Dispatch(new MainMenuQuery.GetJokeTooltips());
        if (jokes.Length == 0)
            return Observable.Return(DEFAULT_LOADING_TEXT);
        return period > 0
            ? Streams.Every(period).Select((_, turn) => jokes[turn % jokes.Length])
            : Observable.Return(jokes[Random.Shared.Next(jokes.Length)]);
    }
}
