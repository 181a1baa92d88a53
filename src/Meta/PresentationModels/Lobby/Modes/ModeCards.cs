namespace Pexa.Meta.PresentationModels;

public interface IChooseGameModeCardPresentationModel
{
    /// <summary>Emits when the card is selected. The view calls the emitted action
    /// when the card's animation has ended.</summary>
    IObservable<Action?> OnSelect { get; }
    IObservable<Unit> OnDeselect { get; }

    void Select(Action? callback);
    void Deselect();
}

public sealed class ChooseGameModeCardPresentationModel : IChooseGameModeCardPresentationModel
{
    readonly ReactiveEvent<Action?> _onSelect = new();
    readonly ReactiveEvent<Unit> _onDeselect = new();

    public IObservable<Action?> OnSelect => _onSelect;
    public IObservable<Unit> OnDeselect => _onDeselect;

    public void Select(Action? callback) => _onSelect.Raise(callback);

    public void Deselect() => _onDeselect.Raise();
}

public interface IArcadeModeCardDetailsPresentationModel
{
    /// <summary>Calls the action now, and whenever the arcade's mode changes.</summary>
    IDisposable SetupGameMode(Action<ArcadeModeInfo> action);
}

public sealed class ArcadeModeCardDetailsPresentationModel(IArcadeModeInfoProvider arcade)
    : IArcadeModeCardDetailsPresentationModel
{
    public IDisposable SetupGameMode(Action<ArcadeModeInfo> action) => arcade.CurrentModeInfo.Subscribe(action);
}

/// <summary>The reward for the first arcade match of each period.</summary>
public interface IArcadeModeCardRewardPresentationModel
{
    bool RewardClaimed { get; }
    ICurrencyModel Reward { get; }
}

public sealed class ArcadeModeCardRewardPresentationModel(IMediator mediator) : IArcadeModeCardRewardPresentationModel
{
    const string Queue = ArcadeModeInfoProvider.ArcadeQueueId;

    public bool RewardClaimed => mediator.Dispatch(new ArcadeQuery.DoesRewardClaimed(Queue));

    public ICurrencyModel Reward
    {
        get
        {
            var currency = mediator.Dispatch(new ArcadeQuery.GetQueueOneTimeReward(Queue)).Currencies.Single();
            return new CurrencyModel(currency.Type, currency.Amount, mediator);
        }
    }
}
