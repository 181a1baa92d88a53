using Engine.Content;
using Pexa.Common.Match;

namespace Pexa.Client;

/// <summary>The content of matches, read once in a session. The menus show its heroes and items, and every match plays
/// with it.</summary>
public sealed class MatchContentSource(ContentFolder content)
{
    readonly Lazy<Task<MatchContent>> _reading = new(() => GameHost.RunOutside(() => new MatchContent(content)));

    /// <summary>Reads the content on a worker thread; later calls return the same task.</summary>
    public Task<MatchContent> Read() => _reading.Value;

    /// <summary>Returns the content, waiting for it if necessary. Rethrows the exception if reading failed.</summary>
    public MatchContent Get() => Read().GetAwaiter().GetResult();
}
