using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

/// <summary>The story: chapters of tasks, with each of which the dojo grows.</summary>
public interface IStoryModuleModel
{
    /// <summary>Null after the last chapter, as are the rewards and the progress.</summary>
    IObservable<IRecycleCollectionPresentationModel<IPoolablePresentationModel>?> Tasks { get; }
    IObservable<ICommonCollectionControlModel<IPoolablePresentationModel>?> ChapterRewards { get; }
    IObservable<IProgressBarPresentationModel?> Progress { get; }
    IObservable<ILabelModel> ChapterLabel { get; }
    IObservable<string?> BackgroundPath { get; }
    IObservable<string?> DojoPath { get; }

    /// <summary>Only tasks that can be claimed are ever selected.</summary>
    IObservable<bool> AnyItemSelected { get; }

    void NavigateTo(GridNavDirection direction);
    void ClickCurrentSelected();
    void SelectFirst();
    void Unselect();
    void EnterDojo();

    /// <summary>Celebrates each finished chapter whose reward still waits.</summary>
    void OnOpen();
}
