using Engine.Entities;

namespace Pexa.Meta.PresentationModels;

/// <summary>How blocked elements look and answer to clicks, by the reason for the block.</summary>
/// <param name="ToastAliases">By reason, the alias of the toast that a click on a blocked element shows.</param>
/// <param name="ShadedReasons">Reasons for which blocked elements are dimmed.</param>
public sealed record BlockUIConfig(Dictionary<string, string> ToastAliases, HashSet<string> ShadedReasons)
{
    /// <summary>The sound of a click or a key that is refused with a toast.</summary>
    public Hash128 RefusedSound { get; init; } = Hash128.Of("ui/wrong");

    public bool IsNeedShade(string reason) => ShadedReasons.Contains(reason);

    public string? ReasonToAlias(string reason) => ToastAliases.GetValueOrDefault(reason);
}
