/*
 * Turns the authored tree of conditions into a fixed one and evaluates it for a player.
 * CreateFromSo copies the nodes recursively and gathers the types of their conditions in one list,
 * so that HaveCondition can answer without walking the tree. CheckConditions starts at the root,
 * where each node asks its children and then its own conditions. A condition calls the function
 * that the given ConditionContainer has for its type.
 */
namespace Pexa.Common.WinConditions;

/// <summary>The rules for winning a round, which are checked for each player.</summary>
public sealed class WinConditionsContainer
{
    readonly WinConditionNode _root;

    /// <summary>The types of all conditions, without duplicates.</summary>
    public IReadOnlyList<WinConditionType> AvailableConditions { get; }

    WinConditionsContainer(WinConditionNode root, WinConditionType[] types)
    {
        _root = root;
        AvailableConditions = types;
    }

    public static WinConditionsContainer CreateFromSo(WinConditionContainerConfig config)
    {
        var types = new List<WinConditionType>();
        var root = WinConditionNode.CreateFromSo(config.RootNode, types);
        return new WinConditionsContainer(root, [.. types.Distinct()]);
    }

    public bool CheckConditions(
        in WinConditionCharacterAspect character,
        ref GameModeContext context,
        ConditionContainer functions
    ) => _root.Check(character, ref context, functions);

    /// <summary>
    /// Tells that the type occurs somewhere in the tree, not that it decides the result.
    /// CheckWinConditionsSystem uses it to prepare only the data that the rules need.
    /// </summary>
    public bool HaveCondition(WinConditionType type)
    {
        for (var i = 0; i < AvailableConditions.Count; i++)
            if (AvailableConditions[i] == type)
                return true;
        return false;
    }
}

public sealed class WinConditionNode
{
    readonly NodeType _type;
    readonly WinConditionNode[] _children;
    readonly WinCondition[] _conditions;

    WinConditionNode(NodeType type, WinConditionNode[] children, WinCondition[] conditions)
    {
        _type = type;
        _children = children;
        _conditions = conditions;
    }

    /// <summary>
    /// Adds the types of this node and of those below it to the list that the caller passes.
    /// ToArray runs the recursion at once, so the children's types come first.
    /// </summary>
    internal static WinConditionNode CreateFromSo(WinConditionNodeData data, List<WinConditionType> types)
    {
        var children = data.Children.Select(child => CreateFromSo(child, types)).ToArray();
        types.AddRange(data.Conditions.Select(condition => condition.Type));
        return new WinConditionNode(data.Type, children, [.. data.Conditions.Select(WinCondition.CreateFromSo)]);
    }

    /// <summary>Checks the children first, then the node's own conditions. It stops as soon as the result is
    /// certain.</summary>
    public bool Check(
        in WinConditionCharacterAspect character,
        ref GameModeContext context,
        ConditionContainer functions
    )
    {
        // The answer that settles the node: true for OR, false for AND. An AND that gets true and
        // then false returns false without asking the rest. This matters beyond speed, because a
        // condition that is not reached cannot change the context, as the bot condition does.
        var decides = _type == NodeType.OR;
        foreach (var child in _children)
            if (child.Check(character, ref context, functions) == decides)
                return decides;
        foreach (var condition in _conditions)
            if (condition.Check(functions, character, ref context) == decides)
                return decides;
        // Nothing settled it, so an AND is met and an OR is not. The same goes for an empty node:
        // as an AND it is met, as an OR it is not.
        return !decides;
    }
}

public readonly struct WinCondition
{
    readonly ConditionValue _value;
    readonly WinConditionType _type;

    WinCondition(ConditionValue value, WinConditionType type)
    {
        _value = value;
        _type = type;
    }

    internal static WinCondition CreateFromSo(WinConditionNodeData.WinCondition data) =>
        new(new ConditionValue(data.Value, data.CompareType), data.Type);

    public bool HaveCondition(WinConditionType asked) => asked == _type;

    /// <summary>Checks the condition. If its type has no function, it is never met.</summary>
    public bool Check(
        ConditionContainer functions,
        in WinConditionCharacterAspect character,
        ref GameModeContext context
    ) => functions.Find(_type) is { } function && function(character, _value, ref context);
}
