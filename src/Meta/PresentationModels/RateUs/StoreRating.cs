using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Leads the player to where he can rate the game in public.</summary>
public interface IRateUs
{
    void ShowRateUs();
}

/// <summary>By the store's own question within the game. After a failure it is not tried again until the menus open anew.</summary>
public sealed class ShowRateUsNativeGooglePlay(IStoreReview review) : IRateUs, IDisposable
{
    readonly CompositeDisposable _disposable = [];
    bool _isShown;

    public void ShowRateUs()
    {
        if (_isShown)
        {
            Log.Warning("[RateUs] Trying show rate us twice");
            return;
        }
        _isShown = true;
        _disposable.Add(review.Request().Subscribe(OnRequested));
    }

    public void Dispose() => _disposable.Dispose();

    void OnRequested(bool hasWorked)
    {
        if (hasWorked)
            _disposable.Add(review.Launch().Subscribe(OnLaunched));
        else
            Log.Warning("[RateUs] RequestFlowOperation has error: NotAvailable");
    }

    void OnLaunched(bool hasWorked)
    {
        _isShown = !hasWorked;
        if (hasWorked)
            Log.Info("[RateUs] Success");
        else
            Log.Warning("[RateUs] LaunchFlowOperation has error: NotAvailable");
    }
}

/// <summary>By the game's page in the store, for a build whose store has no question of its own.</summary>
public sealed class GoToTheStore(IMediator mediator, ProgramStarter? start = null) : IRateUs
{
    public void ShowRateUs()
    {
        Log.Info("Open RateUs url");
        var page = mediator.Dispatch(new RateUsQuery.GetURL());
        WebAddress.Open(page != "" ? page : mediator.Dispatch(new StoreURLsQuery.GetURL()), start);
    }
}
