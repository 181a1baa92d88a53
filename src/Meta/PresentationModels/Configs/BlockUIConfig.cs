namespace Pexa.Meta.PresentationModels;

/// <summary>What the player sees of a block, by its reason.</summary>
/// <param name="ToastAliases">What a click on something blocked says.</param>
/// <param name="ShadedReasons">What is blocked is dimmed.</param>
public sealed record BlockUIConfig(Dictionary<string, string> ToastAliases, HashSet<string> ShadedReasons)
{
    public bool IsNeedShade(string reason) => ShadedReasons.Contains(reason);

    public string? ReasonToAlias(string reason) => ToastAliases.GetValueOrDefault(reason);
}
