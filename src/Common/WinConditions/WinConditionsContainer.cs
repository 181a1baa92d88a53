using Pexa.Common.Structs;

namespace Pexa.Common.WinConditions;

/// <summary>How a round is won, ready to be asked for each player.</summary>
public sealed class WinConditionsContainer
{
    readonly WinConditionNode root;

    /// <summary>Each type that occurs, once.</summary>
    public IReadOnlyList<WinConditionType> AvailableConditions { get; }

    WinConditionsContainer(WinConditionNode root, WinConditionType[] types)
    {
        this.root = root;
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
    ) => root.Check(character, ref context, functions);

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
    readonly NodeType type;
    readonly WinConditionNode[] children;
    readonly WinCondition[] conditions;

    WinConditionNode(NodeType type, WinConditionNode[] children, WinCondition[] conditions)
    {
        this.type = type;
        this.children = children;
        this.conditions = conditions;
    }

    internal static WinConditionNode CreateFromSo(WinConditionNodeData data, List<WinConditionType> types)
    {
        var children = data.Children.Select(child => CreateFromSo(child, types)).ToArray();
        types.AddRange(data.Conditions.Select(condition => condition.Type));
        return new WinConditionNode(data.Type, children, [.. data.Conditions.Select(WinCondition.CreateFromSo)]);
    }

    /// <summary>Children first, then the node's own conditions; nothing is asked after the answer is known.</summary>
    public bool Check(
        in WinConditionCharacterAspect character,
        ref GameModeContext context,
        ConditionContainer functions
    )
    {
        var decides = type == NodeType.OR;
        foreach (var child in children)
            if (child.Check(character, ref context, functions) == decides)
                return decides;
        foreach (var condition in conditions)
            if (condition.Check(functions, character, ref context) == decides)
                return decides;
        return !decides;
    }
}

public readonly struct WinCondition
{
    readonly ConditionValue value;
    readonly WinConditionType type;

    WinCondition(ConditionValue value, WinConditionType type)
    {
        this.value = value;
        this.type = type;
    }

    internal static WinCondition CreateFromSo(WinConditionNodeData.WinCondition data) =>
        new(new ConditionValue(data.Value, data.CompareType), data.Type);

    public bool HaveCondition(WinConditionType asked) => asked == type;

    /// <summary>A type without a function is never met.</summary>
    public bool Check(
        ConditionContainer functions,
        in WinConditionCharacterAspect character,
        ref GameModeContext context
    ) => functions.Find(type) is { } function && function(character, value, ref context);
}
