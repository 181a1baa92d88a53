using System.Reactive.Disposables;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Presenters.Blocker;
using Pexa.Meta.Presenters.Dialogs;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Session, InstallStep.Services)]
public sealed class BlockerInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<DialogToBlockerDataQueueRouter<DialogsQueuePriority>>().With(UIBlockQueuePriority.Default);
        Container
            .Single<DialogToBlockerDataQueueRouter<FullScreenPopupQueuePriority>>()
            .With(UIBlockQueuePriority.FullscreenDialog);
        Container
            .Single<DialogToBlockerDataQueueRouter<TutorialDialogQueuePriority>>()
            .With(UIBlockQueuePriority.TutorialDialog);
    }
}

/// <summary>Binds the dialogs of a scene that contains the view <c>dialogs/Layer</c>. A dialog that is drawn on top
/// also has the block with the highest priority, so that it can always be used.</summary>
[InstallIn(Contexts.Scenes, InstallStep.Services)]
public sealed class DialogSceneInstaller(
    Contexts context,
    SceneObject scene,
    DialogTemplatePathConfig paths,
    IDialogToBlockerDataQueueRouter<DialogsQueuePriority> dialogs,
    IDialogToBlockerDataQueueRouter<FullScreenPopupQueuePriority> popups
) : Installer
{
    /// <summary>Whether this is the start scene. Dialogs are drawn in front of its loading screen, which has the order
    /// 100.</summary>
    bool IsStart => context == Contexts.EnterPoint;

    public override void InstallBindings()
    {
        if (scene.Find<ModalDialogWidget>() == null)
            return;
        BindKind<DialogData, DialogsQueuePriority>(data => paths.GetDialogPathByType(data.DialogType), OrderOf);
        BindKind<FullScreenPopupData, FullScreenPopupQueuePriority>(
            data => paths.GetDialogPathByType(data.DialogType),
            _ => IsStart ? 110 : 10
        );
        BindKind<TutorialDialogData, TutorialDialogQueuePriority>(
            data => paths.GetDialogPathByType(data.DialogType),
            _ => 12
        );

        Container.Single(_ => MapQueues()).As<IDisposable>().Eager();
        Container.InScene<ModalDialogWidget>();
        Container.InScene<FullScreenPopupWidget>();
        Container.InScene<TutorialDialogWidget>();
        Container.Single<UIDialogBlocker>();
        Container.Single<FullScreenPopupBlocker>();
    }

    void BindKind<TData, TPriority>(Func<TData, string> path, Func<TPriority, int> order)
        where TData : class
        where TPriority : struct, Enum
    {
        Container.Factory<TData, BaseDialogControl>().OnView(scope => path(scope.Get<TData>()));
        Container
            .Given(
                new DialogRenderOrder<TPriority>(Enum.GetValues<TPriority>().ToDictionary(priority => priority, order))
            )
            .AsSelf();
    }

    int OrderOf(DialogsQueuePriority priority) =>
        priority switch
        {
            DialogsQueuePriority.Outside => 135,
            DialogsQueuePriority.System => 130,
            DialogsQueuePriority.Network => 120,
            _ => IsStart ? 115 : 11,
        };

    CompositeDisposable MapQueues()
    {
        var dialog = IsStart ? UIBlockQueuePriority.PreloaderDialog : UIBlockQueuePriority.Dialog;
        var popup = IsStart ? UIBlockQueuePriority.PreloaderFullScreenPopup : UIBlockQueuePriority.FullscreenDialog;
        return
        [
            dialogs.MapDialogQueueToBlockerQueue(DialogsQueuePriority.Outside, UIBlockQueuePriority.Outside),
            dialogs.MapDialogQueueToBlockerQueue(DialogsQueuePriority.System, UIBlockQueuePriority.System),
            // A request that waits for the player's answer has a block with the priority Network. The dialog needs a
            // higher priority, so that it can be answered.
            dialogs.MapDialogQueueToBlockerQueue(DialogsQueuePriority.Network, UIBlockQueuePriority.System),
            dialogs.MapDialogQueueToBlockerQueue(DialogsQueuePriority.Input, dialog),
            dialogs.MapDialogQueueToBlockerQueue(DialogsQueuePriority.Default, dialog),
            popups.MapDialogQueueToBlockerQueue(FullScreenPopupQueuePriority.Default, popup),
        ];
    }
}
