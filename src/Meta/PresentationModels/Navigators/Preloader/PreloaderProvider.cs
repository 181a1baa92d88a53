namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Shows and hides the loading screens. While one is shown, requests for another are ignored: hide it first.
/// </summary>
public interface IPreloaderProvider
{
    IReadOnlyReactiveProperty<IPreloaderPresentationModel?> CurrentPreloader { get; }
    bool IsPreloaderShown { get; }

    /// <param name="updateProgress">
    /// Returns the progress from 0 to 1. It is called in each frame, and so is <paramref name="updateLabel"/>.
    /// </param>
    void ShowBasicPreloader(
        ILabelModel? label = null,
        Func<float>? updateProgress = null,
        Func<string>? updateLabel = null
    );

    /// <param name="mapPool">All maps that could have been chosen; their pictures spin.</param>
    /// <param name="players">The number of players in the round.</param>
    void ShowLevelSelectPreloader(
        string map,
        IEnumerable<string> mapPool,
        IObservable<bool> isLevelLoaded,
        LevelSelectState state,
        int players
    );
    void Hide();
}

public sealed class PreloaderProvider(IPreloaderPresentationModelFactory factory) : IPreloaderProvider, IDisposable
{
    readonly ReactiveProperty<IPreloaderPresentationModel?> _currentPreloader = new();
    readonly SerialDisposable _disposable = new();

    public IReadOnlyReactiveProperty<IPreloaderPresentationModel?> CurrentPreloader => _currentPreloader;
    public bool IsPreloaderShown => _currentPreloader.Value != null;

    public void ShowBasicPreloader(
        ILabelModel? label = null,
        Func<float>? updateProgress = null,
        Func<string>? updateLabel = null
    )
    {
        Log.Info("Try to show preloader");
        if (IsPreloaderShown)
            return;
        Log.Info("Preloader shown");
        var model = factory.CreateBasicPreloader(label, shouldShowProgress: updateProgress != null);
        if (updateProgress != null)
            _disposable.Disposable = Streams.EveryFrame.Subscribe(_ =>
            {
                model.ProgressBarPresentationModel!.SetProgress(updateProgress());
                if (updateLabel != null)
                    model.SetProgress(updateLabel());
            });
        _currentPreloader.Value = model;
    }

    public void ShowLevelSelectPreloader(
        string map,
        IEnumerable<string> mapPool,
        IObservable<bool> isLevelLoaded,
        LevelSelectState state,
        int players
    )
    {
        if (IsPreloaderShown)
            return;
        var model = factory.CreateSelectLevelPreloader(map, mapPool, state, players);
        _disposable.Disposable = isLevelLoaded.Where(isLoaded => isLoaded).Subscribe(_ => model.FinishAnimation());
        _currentPreloader.Value = model;
    }

    public void Hide()
    {
        _disposable.Disposable = null;
        _currentPreloader.Value = null;
    }

    public void Dispose()
    {
        _disposable.Dispose();
        _currentPreloader.Dispose();
    }
}
