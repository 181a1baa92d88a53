namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Activates the prompts of a cell or a panel only while that is selected. At first they are inactive.
/// </summary>
public sealed class PromptButtonsSwitcher : SceneBehaviour
{
    bool _switched;

    /// <summary>Prompts to switch; if the list is empty, all those below this object.</summary>
    public List<PromptButtonBase> PromptButtons { get; set; } = [];

    public void Switch(bool active)
    {
        _switched = true;
        if (PromptButtons.Count == 0)
            Object.FindAll(PromptButtons);
        foreach (var prompt in PromptButtons)
            prompt.Enabled = active;
    }

    protected override void OnAwake()
    {
        if (!_switched)
            Switch(false);
    }
}
