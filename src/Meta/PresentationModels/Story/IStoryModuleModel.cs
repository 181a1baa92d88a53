using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

/// <summary>The story screen: chapters of tasks. With each chapter the picture of the dojo grows.</summary>
public interface IStoryModuleModel
{
    /// <summary>
    /// The tasks of the current chapter. Null after the last chapter, like <see cref="ChapterRewards"/> and
    /// <see cref="Progress"/>.
    /// </summary>
    IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>?> Tasks { get; }
    IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>?> ChapterRewards { get; }
    IObservable<IProgressBarPresentationModel?> Progress { get; }
    IObservable<ILabelModel> ChapterLabel { get; }
    IObservable<string?> BackgroundPath { get; }
    IObservable<string?> DojoPath { get; }

    /// <summary>Whether a task is selected. Only tasks with a reward to claim can be.</summary>
    IObservable<bool> AnyItemSelected { get; }

    void NavigateTo(GridNavDirection direction);
    void ClickCurrentSelected();
    void SelectFirst();
    void Unselect();
    void EnterDojo();

    /// <summary>Opens a window for each completed chapter whose reward is unclaimed.</summary>
    void OnOpen();
}
