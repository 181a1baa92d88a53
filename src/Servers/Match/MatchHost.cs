using System.Collections.Concurrent;
using Engine.Content;
using Engine.Hosting;
using Engine.Netcode;
using Pexa.Common.Match;

namespace Pexa.Servers.Match;

/// <summary>Runs match servers, each on a thread of its own. Any thread may call it.</summary>
public sealed class MatchHost(ContentFolder content, int maxMatches = 8) : IDisposable
{
    /// <summary>Content of matches that are over. It is used again, since reading it takes long.</summary>
    readonly ConcurrentBag<MatchContent> _idleContent = [];
    readonly CancellationTokenSource _stop = new();
    readonly List<Thread> _running = [];
    readonly UdpNetwork _network = new();

    /// <summary>Starts a match, unless the greatest number of matches is running already.</summary>
    /// <param name="plan">Plans the match. It is called on the match's thread, with the content that the match is
    /// played with.</param>
    /// <returns>The server's port once it listens; null when the match can't be started.</returns>
    public Task<int?> Start(Func<MatchContent, MatchPlan> plan)
    {
        var listening = new TaskCompletionSource<int?>(TaskCreationOptions.RunContinuationsAsynchronously);
        var thread = new Thread(() => Play(plan, listening)) { Name = "match server", IsBackground = true };
        lock (_running)
        {
            if (_running.Count >= maxMatches || _stop.IsCancellationRequested)
                return Task.FromResult<int?>(null);
            _running.Add(thread);
            thread.Start();
        }

        return listening.Task;
    }

    /// <summary>Ends all matches without telling the clients, as if their program had crashed.</summary>
    public void Crash()
    {
        _network.ClosesSilently = true;
        Dispose();
    }

    /// <summary>Ends all matches, and waits until their ports are free.</summary>
    public void Dispose()
    {
        Thread[] running;
        lock (_running)
        {
            _stop.Cancel();
            running = [.. _running];
        }

        foreach (var thread in running)
            thread.Join();
    }

    void Play(Func<MatchContent, MatchPlan> plan, TaskCompletionSource<int?> listening)
    {
        try
        {
            var matchContent = _idleContent.TryTake(out var idle) ? idle : new MatchContent(content);
            using (var server = new MatchServer(matchContent, plan(matchContent), _network))
            {
                listening.SetResult(server.Port);
                server.Run(_stop.Token);
            }

            _idleContent.Add(matchContent);
        }
        catch (Exception error)
        {
            Log.Exception(error, "A match server has failed.");
        }
        finally
        {
            lock (_running)
                _running.Remove(Thread.CurrentThread);
            listening.TrySetResult(null);
        }
    }
}
