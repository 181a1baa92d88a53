namespace Pexa.Meta.Presenters.Common;

/// <summary>Gives the keys to the prompts of one cell or panel only while that is the chosen one. They start
/// without.</summary>
public sealed class PromptButtonsSwitcher : SceneBehaviour
{
    bool _switched;

    /// <summary>Where none are named, all below its object.</summary>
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
