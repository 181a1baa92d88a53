using Kestro.DataQueue;

namespace Pexa.Meta.Installers;

/// <summary>Binds the queues of all dialogs. They outlast the scenes, so an open dialog is shown again in the next
/// scene.</summary>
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

    /// <summary>Creates a queue for each priority, with the same name.</summary>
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
