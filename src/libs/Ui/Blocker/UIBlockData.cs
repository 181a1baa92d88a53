namespace Kestro.UIBlocker;

/// <summary>What the player may not touch while something is going on. One is in force at a time. Objects count by
/// themselves, not by their parents.</summary>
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
    /// <summary>All but <see cref="Unblocked"/>; otherwise only <see cref="Blocked"/>.</summary>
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

    /// <summary>For one that blocks all: from now on it makes no exceptions.</summary>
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
    /// <summary>Itself first, then all below, active or not.</summary>
    public static IEnumerable<SceneObject> GetChildren(SceneObject uiElement) =>
        uiElement.Children.SelectMany(GetChildren).Prepend(uiElement);
}
