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

/// <summary>A value that is inserted into a label.</summary>
public sealed record PlaceholderModel(string? Value, TextInsertionType Type);

/// <param name="IsAlias">Whether the value is the key of a text instead of the text itself.</param>
public sealed record LabelWithPlaceholderModel(string Value, bool IsAlias, IReadOnlyList<PlaceholderModel>? Placeholder)
{
    /// <summary>Returns the value followed by all placeholder values. Nothing is translated or substituted.</summary>
    public string GetValueIncludePlaceholders() =>
        Value + string.Concat(Placeholder?.Select(placeholder => placeholder.Value) ?? []);
}
