/*
 * Ties one block to each dialog view, driven by three events of the dialog widget. Creation queues
 * a block that leaves the view open, a change of children renews it or, during closing, extends
 * it, and destruction takes it out of the queue. Nothing is blocked until Initialize has
 * subscribed.
 */
using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Blocker;

/// <summary>
/// Blocks everything but a popup, from the creation of its view to its end. While the popup closes, it is blocked as
/// well.
/// </summary>
public abstract class BaseUIDialogBlocker<T>(T dialogWidget, IUIBlockerDataQueue blockerDataQueue)
    : IInitializable,
        IDisposable
    where T : IBaseModalDialogWidget
{
    readonly CompositeDisposable _subscriptions = [];
    /// <summary>
    /// Holds the very block that was queued for a view, as it is needed again to extend or dequeue
    /// it.
    /// </summary>
    readonly Dictionary<BaseDialogControl, UIBlockData> _blocks = [];

    public void Initialize()
    {
        _subscriptions.Add(dialogWidget.OnCreateDialog.Subscribe(BlockAll));
        _subscriptions.Add(dialogWidget.OnUpdateDialogChildren.Subscribe(UpdateBlock));
        _subscriptions.Add(dialogWidget.OnDestroyDialog.Subscribe(Unblock));
    }

    public void Dispose()
    {
        // Ended first, so that no event can add a block while the remaining ones are removed.
        _subscriptions.Dispose();
        foreach (var dialog in _blocks.Keys.ToArray())
            Unblock(dialog);
    }

    void BlockAll(ShownDialog dialog)
    {
        var view = dialog.View.Object;
        if (view.IsDestroyed)
            return;
        var block = new UIBlockerBuilder().BlockAll().KeepOpen(view).Build($"Show dialog - {view.Name}");
        _blocks[dialog.View] = block;
        blockerDataQueue.Enqueue(block, dialog.Queue);
    }

    void UpdateBlock(ShownDialog dialog)
    {
        if (!_blocks.TryGetValue(dialog.View, out var block))
            return;
        if (dialog.View.IsClosing)
        {
            // The queued block is changed in place, and stays until the dialog is destroyed.
            block.BlockTheRest();
            return;
        }
        // Comes before BlockAll, which overwrites the entry; the old block would otherwise stay
        // queued with nothing left here to dequeue it.
        Unblock(dialog.View);
        BlockAll(dialog);
    }

    void Unblock(BaseDialogControl dialog)
    {
        if (_blocks.Remove(dialog, out var block))
            blockerDataQueue.Dequeue(block);
        else
            Log.Error("Try to destroy BLOCK dialog before it initialized.");
    }
}

public sealed class UIDialogBlocker(IModalDialogWidget dialogWidget, IUIBlockerDataQueue blockerDataQueue)
    : BaseUIDialogBlocker<IModalDialogWidget>(dialogWidget, blockerDataQueue);

public sealed class FullScreenPopupBlocker(IFullScreenPopupWidget dialogWidget, IUIBlockerDataQueue blockerDataQueue)
    : BaseUIDialogBlocker<IFullScreenPopupWidget>(dialogWidget, blockerDataQueue);
