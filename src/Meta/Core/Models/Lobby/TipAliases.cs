namespace Pexa.Meta.Models.CommonElements;

/// <summary>The text keys of one tip of the loading screen.</summary>
public sealed record TipAliases(string HeaderAlias, string DescriptionAlias);
