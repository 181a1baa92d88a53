/*
 * Holds the state of two kinds of loading screen and declares the factory for them. The basic one
 * counts as covering the screen from the start and can show progress. The level one works in two
 * steps: the view calls MarkReady when it covers the screen, and FinishAnimation is called when
 * the level is loaded. Its two flags only ever turn true, so a model serves a single loading.
 */
using Pexa.Meta.Models.MainMenu;

namespace Pexa.Meta.PresentationModels;

/// <summary>A loading screen.</summary>
public interface IPreloaderPresentationModel
{
    /// <summary>True once the loading screen covers everything behind it.</summary>
    IObservable<bool> IsReady { get; }
}

public interface IBasicPreloaderPresentationModel : IPreloaderPresentationModel
{
    IUserInfoPresentationModel UserInfo { get; }

    /// <summary>Null when the progress is unknown.</summary>
    IProgressBarPresentationModel? ProgressBarPresentationModel { get; }
    ILabelModel? LabelModel { get; }
    IObservable<string> ProgressLabel { get; }
    /// <summary>
    /// Sets only the text of the progress. The bar is moved through ProgressBarPresentationModel.
    /// </summary>
    void SetProgress(string text);
}

public sealed class BasicBasicPreloaderPresentationModel(
    IUserInfoPresentationModel userInfo,
    ILabelModel? label,
    bool shouldShowProgress
) : IBasicPreloaderPresentationModel
{
    readonly ReactiveEvent<string> _progressTextUpdate = new();

    /// <summary>
    /// Gives true to each subscriber at once, without waiting for a signal from the view.
    /// </summary>
    public IObservable<bool> IsReady => Observable.Return(true);
    public IUserInfoPresentationModel UserInfo => userInfo;
    /// <summary>
    /// Created once with the model, so each read returns the same bar. It runs from 0 to 1, the
    /// range of the provider's updateProgress: 0.25 fills a quarter.
    /// </summary>
    public IProgressBarPresentationModel? ProgressBarPresentationModel { get; } =
        shouldShowProgress ? new ProgressBarPresentationModel(0, maxValue: 1, state: "Default") : null;
    public ILabelModel? LabelModel => label;
    public IObservable<string> ProgressLabel => _progressTextUpdate;

    public void SetProgress(string text) => _progressTextUpdate.Raise(text);
}

public enum LevelSelectState
{
    Default,
    Last,
}

/// <summary>
/// The loading screen before a round: pictures of the maps spin until the chosen map is loaded, and stop on it.
/// </summary>
public interface ISelectLevelPreloaderPresentationModel : IPreloaderPresentationModel
{
    MapData SelectedMapPreview { get; }
    IReadOnlyList<MapData> MapPool { get; }
    /// <summary>
    /// Asks the view, through ShouldFinishAnimation, to stop on the chosen map.
    /// </summary>
    void FinishAnimation();
    IReadOnlyReactiveProperty<bool> ShouldFinishAnimation { get; }

    /// <summary>Called by the view when it covers the screen.</summary>
    void MarkReady();
    LevelSelectState State { get; }
}

public sealed class SelectLevelPreloaderPresentationModel(
    MapData map,
    IReadOnlyList<MapData> mapPool,
    LevelSelectState state
) : ISelectLevelPreloaderPresentationModel
{
    /// <summary>
    /// Reactive properties keep their value, so a view that subscribes after the level has loaded
    /// still learns that it should finish.
    /// </summary>
    readonly ReactiveProperty<bool> _isReady = new();
    readonly ReactiveProperty<bool> _shouldFinishAnimation = new();

    public IObservable<bool> IsReady => _isReady;
    public MapData SelectedMapPreview => map;
    public IReadOnlyList<MapData> MapPool => mapPool;
    public IReadOnlyReactiveProperty<bool> ShouldFinishAnimation => _shouldFinishAnimation;
    public LevelSelectState State => state;

    /// <summary>
    /// A repeated call leaves the flag true, which matters because the stream of the level's
    /// loading may emit true more than once.
    /// </summary>
    public void FinishAnimation() => _shouldFinishAnimation.Value = true;

    public void MarkReady() => _isReady.Value = true;
}

public interface IPreloaderPresentationModelFactory
{
    IBasicPreloaderPresentationModel CreateBasicPreloader(ILabelModel? label, bool shouldShowProgress);
    /// <summary>
    /// The number of players replaces the limit in the data of the chosen map and of those in the
    /// pool.
    /// </summary>
    ISelectLevelPreloaderPresentationModel CreateSelectLevelPreloader(
        string map,
        IEnumerable<string> mapPool,
        LevelSelectState state,
        int players
    );
}
