using Kestro.DataQueue;

namespace Pexa.Meta.Installers;

/// <summary>The queues of all popups. They outlive the scenes, so a dialog that is open comes back in the next
/// one.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
public sealed class ProjectContextDialogInstaller : Installer
{
    public override void InstallBindings()
    {
        BindQueues<DialogsQueuePriority, DialogData>();
        BindQueues<FullScreenPopupQueuePriority, FullScreenPopupData>();
        BindQueues<TutorialDialogQueuePriority, TutorialDialogData>();
        Container.Single<DialogDataProvider>().AndSelf();
        Container.Single<FullScreenDialogDataProvider>().AndSelf();
        Container.Single<TutorialDialogDataProvider>().AndSelf();
        Container.Single<DialogsQueueAggregator>();
        Container.Single<TutorialDialogProvider>();
    }

    /// <summary>One for each priority, and named like it.</summary>
    void BindQueues<TPriority, TData>()
        where TPriority : struct, Enum
        where TData : class =>
        Container.Given<IDataQueuesHolder<TData>>(
            new DataQueuesHolder<TData>(
                0,
                [.. Enum.GetValues<TPriority>().Order().Select(priority => new DataQueue<TData>(priority.ToString()))]
            )
        );
}
