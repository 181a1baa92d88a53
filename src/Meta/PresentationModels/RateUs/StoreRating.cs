using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Takes the player to where they can rate the game publicly.</summary>
public interface IRateUs
{
    void ShowRateUs();
}

/// <summary>
/// Opens the store's rating dialog within the game. After a failed request it does nothing more until the menus open
/// again.
/// </summary>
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

/// <summary>Opens the game's page in the store, for stores without a rating dialog.</summary>
public sealed class GoToTheStore(IMediator mediator, IToastPublisher toasts, ProgramStarter? start = null) : IRateUs
{
    public void ShowRateUs()
    {
        Log.Info("Open RateUs url");
        var page = mediator.Dispatch(new RateUsQuery.GetURL());
        toasts.OpenInBrowser(page != "" ? page : mediator.Dispatch(new StoreURLsQuery.GetURL()), start);
    }
}
