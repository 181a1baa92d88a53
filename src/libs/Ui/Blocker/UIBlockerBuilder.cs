/*
 * Collects the settings of a UI block through chained calls and passes them to a UIBlockData in
 * Build. Contradictions are refused by the call that causes them, not by Build, so the order of
 * calls matters. BlockAll and blocked elements exclude each other, and an element can be listed
 * only once across both sets.
 */
namespace Kestro.UIBlocker;

/// <summary>Builds one <see cref="UIBlockData"/> and refuses settings that contradict each other.</summary>
public sealed class UIBlockerBuilder
{
    readonly HashSet<SceneObject> _unblockedSet = [],
        _blockedSet = [];
    SceneObject? _openTree;
    /// <summary>
    /// The back button is blocked unless the caller turns this off.
    /// </summary>
    bool _blockAll,
        _withAnimation,
        _blockBackHardwareButton = true;

    public UIBlockerBuilder BlockAll() =>
        _blockedSet.Count == 0
            ? Set(out _blockAll, true)
            : throw new InvalidOperationException(
                "You trying set 'BlockAll' for UI Blocker, but there already set as blocked some UiElements."
            );

    /// <summary>
    /// Must come before any exceptions are added, as they can't be taken out again.
    /// </summary>
    public UIBlockerBuilder UnblockAll() =>
        _unblockedSet.Count == 0
            ? Set(out _blockAll, false)
            : throw new InvalidOperationException(
                "You trying set 'UnblockAll' for UI Blocker, but there already set as unblocked some UiElements."
            );

    public UIBlockerBuilder BlockBackHardwareButton(bool value) => Set(out _blockBackHardwareButton, value);

    public UIBlockerBuilder WithWaitingAnimation(bool value) => Set(out _withAnimation, value);

    public UIBlockerBuilder AddToUnblocked(SceneObject uiElement, bool includeChilds = false) =>
        AddToUnblocked(includeChilds ? UIBlockHelper.GetChildren(uiElement) : [uiElement]);

    public UIBlockerBuilder AddToUnblocked(IEnumerable<SceneObject> uiElements) => Add(_unblockedSet, uiElements);

    /// <summary>Unblocks the object and everything below it, including objects that are added later, such as the cells
    /// of a list.</summary>
    public UIBlockerBuilder KeepOpen(SceneObject root)
    {
        // The root covers objects added later, because UIBlockData searches their parents for it;
        // the set covers those that exist now. A second call replaces the root, but the objects
        // listed for the first one stay unblocked.
        _openTree = root;
        return AddToUnblocked(root, includeChilds: true);
    }

    public UIBlockerBuilder AddToBlocked(SceneObject uiElement, bool includeChilds = false) =>
        AddToBlocked(includeChilds ? UIBlockHelper.GetChildren(uiElement) : [uiElement]);

    public UIBlockerBuilder AddToBlocked(IEnumerable<SceneObject> uiElements) =>
        !_blockAll
            ? Add(_blockedSet, uiElements)
            : throw new InvalidOperationException(
                "UI blocker set to block all, but you trying add element to blocked."
            );

    /// <summary>
    /// The sets are handed over, not copied, so use one builder per block: later additions would
    /// change the data already built.
    /// </summary>
    public UIBlockData Build(string blockReason) =>
        new(_blockAll, _blockedSet, _unblockedSet, _withAnimation, _blockBackHardwareButton, blockReason, _openTree);

    /// <summary>
    /// The out parameter writes directly to the caller's field, which lets each setting be a single
    /// chained expression.
    /// </summary>
    UIBlockerBuilder Set(out bool setting, bool value)
    {
        setting = value;
        return this;
    }

    UIBlockerBuilder Add(HashSet<SceneObject> set, IEnumerable<SceneObject> elements)
    {
        foreach (var element in elements)
        {
            // Adding an element twice to the same set throws too: after AddToUnblocked(panel,
            // true), adding a button of that panel fails. Elements before the failing one stay in
            // the set.
            if (_blockedSet.Contains(element))
                throw new InvalidOperationException($"'{element.Name}' already set as blocked Ui Element!");
            if (_unblockedSet.Contains(element))
                throw new InvalidOperationException($"'{element.Name}' already set as unblocked Ui Element!");
            set.Add(element);
        }
        return this;
    }
}
