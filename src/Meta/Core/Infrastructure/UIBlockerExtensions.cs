using Kestro.UIBlocker;

namespace Pexa.Meta.Infrastructure;

public static class UIBlockerExtensions
{
    /// <summary>Blocks the menus and shows the waiting animation until the result is disposed. Only windows of outside
    /// services can still be used.</summary>
    public static IDisposable BlockWhileWaiting(this IUIBlockerDataQueue blocks, string reason) =>
        blocks.Block(reason, UIBlockQueuePriority.System, isWaitShown: true);

    /// <summary>Blocks all clicks and keys until the result is disposed.</summary>
    public static IDisposable Block(
        this IUIBlockerDataQueue blocks,
        string reason,
        UIBlockQueuePriority priority,
        bool isWaitShown = false
    )
    {
        var block = new UIBlockerBuilder().BlockAll().WithWaitingAnimation(isWaitShown).Build(reason);
        blocks.Enqueue(block, priority);
        return Disposable.Create(() => blocks.Dequeue(block));
    }
}
