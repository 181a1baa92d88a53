using Engine.Content;
using Pexa.Common.Match;

namespace Pexa.Client;

/// <summary>The content of matches for a whole session: the menus show its heroes and toys, and every match plays with it.</summary>
public sealed class MatchContentSource(ContentFolder content)
{
    readonly Lazy<Task<MatchContent>> _reading = new(() => GameHost.RunOutside(() => new MatchContent(content)));

    /// <summary>Has it read on a worker thread, once.</summary>
    public Task<MatchContent> Read() => _reading.Value;

    /// <summary>Waits for it if need be, and throws what reading it threw.</summary>
    public MatchContent Get() => Read().GetAwaiter().GetResult();
}
