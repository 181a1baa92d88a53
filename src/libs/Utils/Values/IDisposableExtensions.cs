/*
 * Disposes an object through a call that does nothing on a null reference.
 */
namespace Kestro.Utils;

public static class IDisposableExtensions
{
    public static void DisposeSafe(this IDisposable? disposable) => disposable?.Dispose();
}
