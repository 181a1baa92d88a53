using Pexa.Meta.Models.Navigators;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.PresentationModels;

public abstract class PlayerCurrencyCollectionBase(
    IReadOnlyStateContainer<Player> state,
    PlayerPrefsBase prefs,
    IMediator mediator,
    ICurrencyAnimationClaimModel claimModel
)
{
    protected IMediator Mediator => mediator;

    /// <summary>The counters of the active currencies, sorted by their priority
    /// and not by the order of the filter.</summary>
    public IEnumerable<PlayerCurrencyModel> GetModels(IReadOnlyList<int>? filter = null) =>
        mediator
            .Dispatch(new CurrencyQuery.GetAllCurrencyTypes())
            .Where(type => filter?.Contains(type) ?? true)
            .Select(type => new PlayerCurrencyModel(
                type,
                state.State.GetCurrencyAmountByType(type),
                state,
                prefs,
                mediator,
                claimModel
            ))
            .OrderByDescending(model => model.Settings.PositionPriority);

    protected CurrencyPanelPresentationModel? PanelOf(IReadOnlyList<int>? currencyToShow, bool showsStoreButton)
    {
        var counters = new CommonCollectionModel(GetModels(currencyToShow));
        return counters.Items.Count == 0 ? null : new CurrencyPanelPresentationModel(counters, showsStoreButton);
    }
}

public interface ICoreCurrencyCollectionModel
{
    /// <summary>Null when there is nothing to show.</summary>
    CurrencyPanelPresentationModel? GetCurrencyPanelModel(IReadOnlyList<int>? currencyToShow);
}

/// <summary>Creates the wallet for dialogs in a match. It doesn't lead to the shop.</summary>
public sealed class CoreCurrencyCollectionModel(
    IReadOnlyStateContainer<Player> state,
    PlayerPrefsBase prefs,
    IMediator mediator,
    ICurrencyAnimationClaimModel claimModel
) : PlayerCurrencyCollectionBase(state, prefs, mediator, claimModel), ICoreCurrencyCollectionModel
{
    public CurrencyPanelPresentationModel? GetCurrencyPanelModel(IReadOnlyList<int>? currencyToShow) =>
        PanelOf(currencyToShow, showsStoreButton: true);
}

public interface IMetaCurrencyCollectionModel
{
    /// <summary>The currencies that the open module shows.</summary>
    IReadOnlyReactiveProperty<IReadOnlyList<int>?> Data { get; }

    /// <summary>The wallet was clicked while the shop is open already.</summary>
    IObservable<Unit> OnCurrencyClick { get; }

    /// <summary>Emits one wallet, or null when there is nothing to show. A click on its button opens the shop while the
    /// subscription lasts.</summary>
    /// <param name="disableOptions">Despite its name, true shows the button that opens the shop.</param>
    IObservable<CurrencyPanelPresentationModel?> CurrencyPanelModel(
        IReadOnlyList<int>? currencyToShow,
        bool disableOptions
    );
}

public sealed class MetaCurrencyCollectionModel(
    IReadOnlyStateContainer<Player> state,
    PlayerPrefsBase prefs,
    IMetaNavigator navigator,
    IMediator mediator,
    ICurrencyAnimationClaimModel claimModel
)
    : PlayerCurrencyCollectionBase(state, prefs, mediator, claimModel),
        IMetaCurrencyCollectionModel,
        IInitializable,
        IDisposable
{
    readonly ReactiveEvent<Unit> _onCurrencyClick = new();
    readonly ReactiveProperty<IReadOnlyList<int>?> _data = new();
    IDisposable? _subscription;

    public IReadOnlyReactiveProperty<IReadOnlyList<int>?> Data => _data;
    public IObservable<Unit> OnCurrencyClick => _onCurrencyClick;

    public void Initialize() =>
        _subscription = navigator
            .CurrentModule.Where(module => module != null)
            .Subscribe(module => UpdateData(module!.ModuleName));

    public void UpdateData(ModuleName module) =>
        _data.Value = Mediator.Dispatch(new CurrencyQuery.GetModuleCurrencies(module)).CurrenciesToShow;

    public IObservable<CurrencyPanelPresentationModel?> CurrencyPanelModel(
        IReadOnlyList<int>? currencyToShow,
        bool disableOptions
    ) =>
        Observable.Create<CurrencyPanelPresentationModel?>(observer =>
        {
            var panel = PanelOf(currencyToShow, disableOptions);
            observer.OnNext(panel);
            return panel?.Click.Subscribe(_ => GoToCurrencies()) ?? Disposable.Empty;
        });

    public void Dispose()
    {
        _subscription?.Dispose();
        _data.Dispose();
    }

    void GoToCurrencies()
    {
        if (navigator.CurrentModule.Value?.ModuleName == ModuleName.Shop)
            _onCurrencyClick.Raise();
        else
            navigator.OnCurrencyButton();
    }
}
