using Engine.Rendering;

namespace Pexa.Meta.Models;

public enum TextInsertionType
{
    Text = 1,
    Alias,
    Counter,
}

/// <summary>The key of a text, and its colour if the rules give one.</summary>
public sealed record LabelJsModel(string Alias, Color? Color);

/// <summary>One value to put into a label.</summary>
public sealed record PlaceholderModel(string? Value, TextInsertionType Type);

/// <param name="IsAlias">The value is the key of a text, not the text itself.</param>
public sealed record LabelWithPlaceholderModel(string Value, bool IsAlias, IReadOnlyList<PlaceholderModel>? Placeholder)
{
    /// <summary>The value with all placeholders appended; nothing is looked up or substituted.</summary>
    public string GetValueIncludePlaceholders() =>
        Value + string.Concat(Placeholder?.Select(placeholder => placeholder.Value) ?? []);
}
