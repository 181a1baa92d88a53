using Kestro.DataQueue;

namespace Kestro.UIBlocker;

/// <summary>Knows the block in force.</summary>
public interface IUIBlockerDataProvider : ICurrentDataProvider<UIBlockData>;

public class UIBlockerDataProvider(IEnumerable<IDataQueuesHolder<UIBlockData>> holders)
    : DefaultDataProvider<UIBlockData>(holders),
        IUIBlockerDataProvider;

/// <summary>For what reacts to keys and pads, which no raycaster sees.</summary>
public static class UIBlockerDataProviderHelper
{
    public static bool IsSceneObjectNotBlocked(this IUIBlockerDataProvider provider, SceneObject? obj) =>
        obj == null || provider.CurrentItem.Value?.Blocks(obj) != true;

    public static bool IsButtonClickAllowed(this IUIBlockerDataProvider blockerDataProvider, Button? button) =>
        blockerDataProvider.IsSceneObjectNotBlocked(button?.Object);
}
