/*
 * Drives reactive streams with a GameHost whose frames are run by hand, so time passes only when a
 * test says so. Listeners write what they hear into got, or into a list of Through, and the order
 * of the entries is compared too. Each test has its own host and list, and the host is disposed
 * after it.
 */
using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.Tests;

public sealed class StreamTests : IDisposable
{
    readonly GameHost host = new();
    readonly List<object> got = [];

    public void Dispose() => host.Dispose();

    /// <summary>Sends a value through an operator in each of the given frames. Returns what comes out, as
    /// "value@frame". A frame takes a quarter of a second.</summary>
    string Through(Func<IObservable<int>, IObservable<int>> operate, params int[] frames)
    {
        var source = new ReactiveEvent<int>();
        var seen = new List<string>();
        using var _ = operate(source).Subscribe(value => seen.Add($"{value}@{host.FrameCount}"));
        // The frame runs first and the values are raised after it, so an operator that waits can
        // answer in the next frame at the earliest. The value is the index in frames, and half a
        // second is two frames.
        for (var frame = 1; frame < 16; frame++)
        {
            host.RunFrame(0.25f);
            for (var i = 0; i < frames.Length; i++)
                if (frames[i] == frame)
                    source.Raise(i);
        }
        return string.Join(' ', seen);
    }

    [Fact]
    public void Delays_a_frame() => Assert.Equal("0@2 1@3 2@3", Through(source => source.DelayFrame(), 1, 2, 2));

    [Fact]
    public void Delays_by_time() => Assert.Equal("0@3 1@4", Through(source => source.Delay(0.5f), 1, 2));

    /// <summary>
    /// Value 0 is dropped because 1 follows within half a second. 1 is raised in frame 2 and comes
    /// out in frame 4, and 2 goes from frame 8 to 10.
    /// </summary>
    [Fact]
    public void Debounces_by_time() => Assert.Equal("1@4 2@10", Through(source => source.Debounce(0.5f), 1, 2, 8));

    [Fact]
    public void Settles_by_frames() => Assert.Equal("2@5", Through(source => source.DebounceFrames(2), 1, 2, 3));

    /// <summary>
    /// The first value passes at once. Of the two left over in frame 1 only the later one, 2, is
    /// kept for frame 2.
    /// </summary>
    [Fact]
    public void Passes_one_value_a_frame() =>
        Assert.Equal("0@1 2@2 3@5", Through(source => source.OnePerFrame(), 1, 1, 1, 5));

    [Fact]
    public void The_packages_time_operators_follow_the_game_clock() =>
        Assert.Equal("1@4", Through(source => source.Throttle(TimeSpan.FromSeconds(0.5), GameClock.Scaled), 1, 2));

    [Fact]
    public void Timers_follow_the_clock_they_are_given()
    {
        // Game time runs at half speed, so After(1) needs 4 * 0.125 + 0.5 seconds and fires in
        // frame 5, while the unscaled ticks ignore this.
        host.TimeScale = 0.5f;
        using var _ = Streams.After(1).Subscribe(_ => got.Add(host.FrameCount));
        using var every = Streams.Every(0.5f, unscaled: true).Subscribe(_ => got.Add("tick"));
        using var watch = Streams.Watch(() => host.FrameCount / 4).Subscribe(value => got.Add(value));
        using var end = Streams.EndOfFrame(1).Subscribe(_ => got.Add("end"));
        host.RunFrames(4, 0.25f);
        // A single frame of a whole second holds two ticks of half a second, and both must be
        // told.
        host.RunFrames(1, 1);
        Assert.Equal([0L, "end", "tick", "tick", 1L, 5L, "tick", "tick"], got);
        every.Dispose();
        host.RunFrames(4);
        // The one new entry is from Watch, whose value becomes 2 in frame 8; the disposed timer
        // adds none.
        Assert.Equal(9, got.Count);
    }

    [Fact]
    public void Properties_tell_changes_and_survive_bad_listeners()
    {
        var property = new ReactiveProperty<int>(1);
        // Subscribed first and failing on each value, this listener must not keep the next one
        // from hearing it.
        using var bad = property.Subscribe(_ => throw new InvalidOperationException("expected by a test"));
        using var good = property.Pairwise().Subscribe(pair => got.Add(pair));
        // An equal value is not told. SetAndTell tells it anyway, which gives the pair (2, 2).
        property.Value = 1;
        property.Value = 2;
        property.SetAndTell(2);
        property.Dispose();
        // Setting a disposed property must neither throw nor reach a listener.
        property.Value = 3;
        Assert.Equal([(1, 2), (2, 2)], got);
        // An error without a handler must not escape from Subscribe.
        using var failed = Observable
            .Throw<int>(new InvalidOperationException("expected by a test"))
            .Subscribe(_ => { });
    }

    [Fact]
    public void Collections_tell_what_happens_to_them()
    {
        var list = new ReactiveCollection<string>("a");
        using var counts = list.Counts.Subscribe(count => got.Add(count));
        using var added = list.Added.Subscribe(item => got.Add($"+{item.Item}{item.Index}"));
        using var removed = list.Removed.Subscribe(item => got.Add($"-{item.Item}{list.Count}"));
        list.Insert(0, "b");
        list.Remove("a");
        list.Clear();
        // Counts starts with the present count and speaks after Added and Removed. The list has
        // already shrunk when Removed is told, hence "-a1". Clear tells the new count but no
        // single removals.
        Assert.Equal([1, "+b0", 2, "-a1", 1, 0], got);

        got.Clear();
        var map = new ReactiveDictionary<string, int>();
        using var put = map.Added.Subscribe(row => got.Add(row.Value));
        using var replaced = map.Replaced.Subscribe(row => got.Add((row.Old, row.New)));
        map["x"] = 1;
        map["x"] = 2;
        Assert.Equal([1, (1, 2)], got);
    }

    [Fact]
    public void Subscriptions_end_with_their_object()
    {
        var stage = new SceneStage(new RenderScene());
        var obj = stage.Create("view");
        var source = new ReactiveEvent<int>();
        source.Subscribe(value => got.Add(value)).EndWith(obj);
        // EndWith has given the object a Lifetime by now. Running tells its state on subscribing,
        // then false once when the object is switched off, and destroying it adds nothing.
        obj.Get<Lifetime>()!.Running.Subscribe(on => got.Add(on));
        source.Raise(1);
        obj.Active = false;
        obj.Destroy();
        source.Raise(2);
        // A subscription tied to an object that is already destroyed has to end at once, so 3 is
        // not heard.
        source.Subscribe(value => got.Add(value)).EndWith(obj);
        source.Raise(3);
        Assert.Equal([true, 1, false], got);
    }

    [Fact]
    public void Listeners_come_and_go_on_several_threads_at_once()
    {
        var source = new ReactiveEvent<int>();
        var heard = 0;
        using var stays = source.Subscribe(_ => heard++);
        Parallel.For(
            0,
            8,
            _ =>
            {
                for (var i = 0; i < 5000; i++)
                    source.Subscribe(_ => heard += 100).Dispose();
            }
        );

        source.Raise(1);
        // A listener left behind would add 100, and a lost one would leave 0. The count needs no
        // lock, as the only Raise comes after the threads are done.
        Assert.Equal(1, heard);
    }
}
