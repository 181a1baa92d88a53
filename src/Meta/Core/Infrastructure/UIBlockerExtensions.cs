using Kestro.UIBlocker;

namespace Pexa.Meta.Infrastructure;

public static class UIBlockerExtensions
{
    /// <summary>Until it is disposed, the menus show the waiting sign and only an outside service can be answered.</summary>
    public static IDisposable BlockWhileWaiting(this IUIBlockerDataQueue blocks, string reason)
    {
        var block = new UIBlockerBuilder().BlockAll().WithWaitingAnimation(true).Build(reason);
        blocks.Enqueue(block, UIBlockQueuePriority.System);
        return Disposable.Create(() => blocks.Dequeue(block));
    }
}
