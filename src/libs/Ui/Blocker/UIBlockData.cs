namespace Kestro.UIBlocker;

/// <summary>The parts of the interface that the player may not touch while something is going on. One block applies at
/// a time. Objects are listed one by one: a listed parent does not include its children.</summary>
public sealed class UIBlockData(
    bool blockAll,
    HashSet<SceneObject> blocked,
    HashSet<SceneObject> unblocked,
    bool enableWaitingAnimation,
    bool blockBackButton,
    string blockReason,
    SceneObject? openTree = null
)
{
    /// <summary>Whether everything is blocked except <see cref="Unblocked"/>. Otherwise only <see cref="Blocked"/> is
    /// blocked.</summary>
    public bool BlockAll => blockAll;
    public IReadOnlySet<SceneObject> Blocked => blocked;
    public IReadOnlySet<SceneObject> Unblocked => unblocked;
    public bool EnableWaitingAnimation => enableWaitingAnimation;
    public bool BlockBackButton => blockBackButton;
    public string BlockReason => blockReason;

    public bool Blocks(SceneObject obj) =>
        blockAll ? !unblocked.Contains(obj) && !IsInOpenTree(obj) : blocked.Contains(obj);

    public void RemoveFromBlocked(SceneObject value, bool includeChild) =>
        blocked.ExceptWith(includeChild ? UIBlockHelper.GetChildren(value) : [value]);

    /// <summary>Removes all exceptions from a block that blocks everything.</summary>
    public void BlockTheRest()
    {
        unblocked.Clear();
        openTree = null;
    }

    public override string ToString() => blockReason;

    bool IsInOpenTree(SceneObject? obj) => obj != null && (obj == openTree || IsInOpenTree(obj.Parent));
}

public static class UIBlockHelper
{
    /// <summary>Returns the object itself first, then all objects below it, active or not.</summary>
    public static IEnumerable<SceneObject> GetChildren(SceneObject uiElement) =>
        uiElement.Children.SelectMany(GetChildren).Prepend(uiElement);
}
