/*
 * Matches messages against filters that are grouped by log level. A message is ignored as soon as
 * one filter of its level applies, and a filter applies if its rule accepts all of its tokens. The
 * rules hold no state, so a single instance of each can serve many filters.
 */
using Engine.Hosting;

namespace Kestro.Logs;

/// <summary>Decides by type and text which messages are ignored.</summary>
public sealed class Filters
{
    /// <summary>
    /// Has a set for each defined level from the start, so adding and searching need no check for a
    /// missing key.
    /// </summary>
    readonly Dictionary<LogLevel, HashSet<Filter>> filtersByType = Enum.GetValues<LogLevel>()
        .ToDictionary(type => type, _ => new HashSet<Filter>());

    /// <summary>Adds a filter that applies if all tokens match.</summary>
    public void Add(LogLevel type, IRule rule, params string[] tokens) =>
        filtersByType[type].Add(new Filter(rule, tokens));

    /// <summary>Returns whether a message is ignored. Assertions use the filters of exceptions.</summary>
    public bool Filtered(LogLevel type, string message)
    {
        foreach (var filter in filtersByType[type == LogLevel.Assert ? LogLevel.Exception : type])
            if (filter.Filtered(message))
                return true;
        return false;
    }
}

public sealed class Filter(IRule rule, string[] tokens)
{
    /// <summary>
    /// Without tokens the condition holds for any message, so such a filter ignores its whole
    /// level.
    /// </summary>
    public bool Filtered(string message) => tokens.All(token => rule.Filtered(token, message));
}

public interface IRule
{
    bool Filtered(string token, string message);
}

public sealed class StartsWith : IRule
{
    public static StartsWith Instance { get; } = new();

    /// <summary>
    /// With several tokens, each must be a beginning of the message: "Net" and "Network" both fit
    /// "Network down".
    /// </summary>
    public bool Filtered(string token, string message) => message.StartsWith(token, StringComparison.Ordinal);
}

public sealed class EndsWith : IRule
{
    public static EndsWith Instance { get; } = new();

    /// <summary>
    /// A line break at the end of the message counts, so the token must include it.
    /// </summary>
    public bool Filtered(string token, string message) => message.EndsWith(token, StringComparison.Ordinal);
}

public sealed class ContainsExact : IRule
{
    public static ContainsExact Instance { get; } = new();

    public bool Filtered(string token, string message) => message.Contains(token, StringComparison.Ordinal);
}

public sealed class ContainsAnyCase : IRule
{
    public static ContainsAnyCase Instance { get; } = new();

    /// <summary>
    /// Token "timeout" matches "Connection TIMEOUT" here but not under ContainsExact.
    /// </summary>
    public bool Filtered(string token, string message) => message.Contains(token, StringComparison.OrdinalIgnoreCase);
}
