/*
 * Keeps one list of tweens per host, filled by the Tween constructor. Each frame advances the
 * tweens without a parent, then drops dead ones and those that a sequence has taken in.
 */
using System.Runtime.CompilerServices;
using Engine.Hosting;

namespace Engine.Tweens;

/// <summary>Advances the tweens of a host in each frame, before anything else runs.</summary>
sealed class TweenRunner : IFrameStep
{
    static readonly ConditionalWeakTable<GameHost, TweenRunner> Runners = [];

    readonly List<Tween> tweens = [];

    public static TweenRunner Current =>
        Runners.GetValue(
            GameHost.Current ?? throw new InvalidOperationException("Tweens need a running GameHost."),
            host =>
            {
                var runner = new TweenRunner();
                host.AddEarly(runner);
                return runner;
            }
        );

    public void Add(Tween tween) => tweens.Add(tween);

    public void Frame(in FrameTime time)
    {
        // Callbacks may add tweens during the loop; the fixed count leaves those for the next
        // frame.
        var count = tweens.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
            if (tweens[i].Parent == null)
                tweens[i].Advance(time);
        // Closes gaps in place and keeps the order, including tweens added just now.
        for (var i = 0; i < tweens.Count; i++)
            if (tweens[i] is { IsAlive: true, Parent: null })
                tweens[kept++] = tweens[i];
        tweens.RemoveRange(kept, tweens.Count - kept);
    }

    /// <summary>Kills the tweens with an id, or all.</summary>
    public void Kill(string? id, bool complete)
    {
        // Iterates over a copy, since callbacks may add tweens to the list.
        foreach (var tween in tweens.ToArray())
            if (tween.Parent == null && (id == null || tween.Id == id))
                tween.Kill(complete);
    }
}
