/*
 * Turns a command, or the choices of one of its variables, into the nodes that a page draws; both
 * classes build their list once, in the constructor.
 */
namespace Kestro.DevConsole;

/// <summary>Page with the variables of a command.</summary>
sealed class CommandViewBuilder : ViewBuilder
{
    public CommandViewBuilder(CommandEntry entry)
        : base(entry.Label)
    {
        Entry = entry;
        entry.Refresh();
        if (entry.Description != "")
            Add(new TextNode(entry.Description));
        foreach (var variable in entry.Variables)
        {
            if (variable.Declaration.Header is { } header)
                Add(new CategoryNode(header));
            Add(new VariableNode(variable));
        }
        // Reached only by a command with neither a description nor variables.
        if (Nodes.Count == 0)
            Add(new TextNode("Nothing to fill in."));
    }

    public CommandEntry Entry { get; }
}

/// <summary>Page with the choices of a variable.</summary>
sealed class ChoiceViewBuilder : ViewBuilder
{
    /// <summary>
    /// The variable must have choices, which VariableRow checks before it offers this page.
    /// </summary>
    public ChoiceViewBuilder(CommandVariable variable, Action onChosen)
        : base(variable.Label)
    {
        foreach (var choice in variable.Choices!)
            Add(new ChoiceNode(variable.Caption(choice), choice == variable.Text, () => Choose(choice)));

        void Choose(string choice)
        {
            // The callback runs whatever TrySet returns. ConsolePage uses it to go back, which
            // rebuilds the command's rows from the current values.
            variable.TrySet(choice);
            onChosen();
        }
    }
}
