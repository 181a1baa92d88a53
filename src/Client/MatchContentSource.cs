using Engine.Content;
using Pexa.Common.Match;

namespace Pexa.Client;

/// <summary>The content of matches, read once in a session. The menus show its heroes and items, and every match plays
/// with it.</summary>
/// <param name="isDrawn">Whether items are going to be seen, so that their meshes are needed too.</param>
public sealed class MatchContentSource(ContentFolder content, bool isDrawn = false)
{
    readonly Lazy<Task<MatchContent>> _reading = new(() =>
        GameHost.RunOutside(() =>
        {
            var read = new MatchContent(content);
            if (isDrawn)
            {
                read.Items.BeginMeshes();
                Practise(read);
            }
            return read;
        })
    );

    /// <summary>Fills a world that nobody uses. The first one takes much longer than the others, and the lobby would
    /// have to wait for it.</summary>
    static void Practise(MatchContent content)
    {
        using var world = new World("Practice");
        content.AddLooksTo(world);
    }

    /// <summary>Reads the content on a worker thread; later calls return the same task.</summary>
    public Task<MatchContent> Read() => _reading.Value;

    /// <summary>Returns the content, waiting for it if necessary. Rethrows the exception if reading failed.</summary>
    public MatchContent Get() => Read().GetAwaiter().GetResult();
}
