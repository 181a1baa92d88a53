using Kestro.DataQueue;

namespace Kestro.UIBlocker;

/// <summary>Provides the block that applies at the moment.</summary>
public interface IUIBlockerDataProvider : ICurrentDataProvider<UIBlockData>;

public class UIBlockerDataProvider(IEnumerable<IDataQueuesHolder<UIBlockData>> holders)
    : DefaultDataProvider<UIBlockData>(holders),
        IUIBlockerDataProvider;

/// <summary>Checks for code that reacts to keys and gamepads, whose input passes no raycaster.</summary>
public static class UIBlockerDataProviderHelper
{
    public static bool IsSceneObjectNotBlocked(this IUIBlockerDataProvider provider, SceneObject? obj) =>
        obj == null || provider.CurrentItem.Value?.Blocks(obj) != true;

    public static bool IsButtonClickAllowed(this IUIBlockerDataProvider blockerDataProvider, Button? button) =>
        blockerDataProvider.IsSceneObjectNotBlocked(button?.Object);
}
