using Kestro.UIBlocker;

namespace Pexa.Meta.Infrastructure;

public static class UIBlockerExtensions
{
    /// <summary>Until it is disposed, the menus show the waiting sign and only an outside service can be answered.</summary>
    public static IDisposable BlockWhileWaiting(this IUIBlockerDataQueue blocks, string reason) =>
        blocks.Block(reason, UIBlockQueuePriority.System, isWaitShown: true);

    /// <summary>Until it is disposed, nothing answers a click or a key.</summary>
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
