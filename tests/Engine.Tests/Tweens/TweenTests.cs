/*
 * Plays tweens and sequences in a host that runs frames of fixed length, and checks values,
 * callbacks and lifetimes. A and B build linear tweens on the fields a and b, Say builds callbacks
 * that write to the log, and Run moves time on. As the tweens are linear, each expected value can
 * be worked out from the time passed.
 */
using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Tweens;
using Engine.UI;

namespace Engine.Tests;

public sealed class TweenTests : IDisposable
{
    readonly GameHost host = new() { Strict = true };
    readonly List<string> log = [];
    float a,
        b;

    public void Dispose() => host.Dispose();

    ValueTween A(float to, float duration = 1) =>
        Tween.To(() => a, value => a = value, to, duration).Eased(Ease.Linear);

    ValueTween B(float to, float duration = 1) =>
        Tween.To(() => b, value => b = value, to, duration).Eased(Ease.Linear);

    Action Say(string text) => () => log.Add(text);

    /// <summary>
    /// An eighth of a second is exact in binary, so sums of frames hit the ends of tweens without
    /// rounding: Run(0.875f) is 7 frames.
    /// </summary>
    void Run(float seconds) => host.RunFrames((int)MathF.Round(seconds * 8), 1 / 8f);

    /// <summary>
    /// The timeline is 2.5 seconds long: a goes to 1 in the first second and b to 2 in its first
    /// half, "middle" comes at 1, a pause lasts until 1.5, then the inner sequence takes a to 3.
    /// </summary>
    Sequence Sample() =>
        new Sequence()
            .Append(A(1))
            .Join(B(2, 0.5f))
            .Append(Say("middle"))
            .Append(0.5f)
            .Append(new Sequence().Append(A(3)).OnComplete(Say("inner")))
            .OnComplete(Say("end"))
            .OnKill(Say("killed"));

    [Fact]
    public void A_sequence_plays_its_parts_in_time()
    {
        var sequence = Sample();
        Run(0.5f);
        Assert.Equal((0.5f, 2), (a, b));
        Run(0.5f);
        Assert.Equal(["middle"], log);
        Run(1);
        // At 2 seconds the inner tween is halfway from 1 to 3.
        Assert.Equal(2, a);
        Assert.True(sequence.IsPlaying);
        Run(0.5f);
        Assert.Equal((3, false, false), (a, sequence.IsPlaying, sequence.IsAlive));
        Assert.Equal(["middle", "inner", "end", "killed"], log);
    }

    [Theory]
    [InlineData(false, 0.5f, "killed")]
    [InlineData(true, 3, "end,killed")]
    public void Killing_stops_or_jumps(bool complete, float value, string said)
    {
        var sequence = Sample();
        Run(0.5f);
        sequence.Kill(complete);
        // A dead sequence must ignore this; otherwise "end" would also turn up in the case without
        // completion.
        sequence.Kill(true);
        Run(3);
        Assert.Equal(value, a);
        // Completing jumps to the last value and skips the callbacks on the way: neither "middle"
        // nor "inner" is said.
        Assert.Equal(said, string.Join(',', log));
    }

    [Theory]
    [InlineData(LoopKind.Restart, 0.5f, 1)]
    [InlineData(LoopKind.Yoyo, 0.5f, 1)]
    [InlineData(LoopKind.Incremental, 2.5f, 3)]
    public void Loops_go_on_as_their_kind_says(LoopKind kind, float inThird, float end)
    {
        var loops = 0;
        new Sequence().Append(A(1)).Looped(3, kind).OnLoop(() => loops++).OnComplete(Say("end"));
        Run(2.5f);
        // The third pass is half done. Yoyo goes upwards again in it, and Incremental adds the two
        // passes before: 2 + 0.5.
        Assert.Equal((inThird, 2), (a, loops));
        Run(0.5f);
        // OnLoop also counts the last pass, so it ends at 3.
        Assert.Equal((end, 3), (a, loops));
        Assert.Equal(["end"], log);
    }

    [Fact]
    public void A_restart_starts_from_the_first_values()
    {
        // IsKept lets the sequence be used again after its end, as Restart and GoTo do below.
        var sequence = new Sequence { IsKept = true }
            .Append(A(1))
            .Append(A(0.5f))
            .Append(Say("end"));
        sequence.Pause();
        Run(1);
        Assert.Equal(0, a);
        // The first value is read when playing begins, not when the sequence is built, so the
        // tween starts from 0.25.
        a = 0.25f;
        sequence.Play();
        Run(2);
        Assert.Equal((0.5f, false), (a, sequence.IsPlaying));
        a = 9;
        sequence.Restart();
        // Restart brings back the value remembered from the first run and does not take the 9 as a
        // new start.
        Assert.Equal(0.25f, a);
        Run(1);
        Assert.Equal(1, a);
        sequence.GoTo(1.5f);
        Run(1);
        // GoTo lands halfway from 1 to 0.5 and does not play on, so "end" stays in the log just
        // once.
        Assert.Equal((0.75f, false), (a, sequence.IsPlaying));
        Assert.Equal(["end"], log);
    }

    [Fact]
    public void Callbacks_may_end_or_replace_what_runs()
    {
        Sequence? second = null;
        Sequence first = new();
        first
            .Append(A(1, 0.5f))
            .Append(() =>
            {
                first.Kill();
                second = new Sequence().Append(A(0, 0.5f)).Looped();
            })
            .Append(A(100))
            .Append(Say("never"));
        Run(0.875f);
        // The second sequence starts at 0.5 seconds from a = 1. After another 0.375 of its 0.5
        // seconds, a quarter of the way to 0 is left.
        Assert.Equal((0.25f, false, true), (a, first.IsAlive, second!.IsPlaying));
        Tween.KillAll();
        Assert.False(second.IsAlive);
        Assert.Empty(log);
    }

    [Fact]
    public void An_endless_one_ends_with_its_loop()
    {
        var sequence = new Sequence().Append(A(1)).Append(B(1)).Looped().OnComplete(Say("end"));
        Run(2.25f);
        // One loop takes 2 seconds. The second has just begun, so b is back at its start.
        Assert.Equal((0.25f, 0), (a, b));
        sequence.Kill(complete: true);
        // Completing an endless sequence goes to the end of the current loop.
        Assert.Equal((1, 1, "end"), (a, b, log.Single()));
    }

    [Fact]
    public void Tweens_of_a_view_end_with_it()
    {
        var view = new SceneStage(new RenderScene()).Create("view").Add<RectTransform>();
        view.Rotation = new Vector3(0, 0, 350);
        var turn = view.TurnTo(new Vector3(0, 0, 10), 1).Eased(Ease.Linear);
        var path = Tween
            .Along(() => new Vector3(a, 0, 0), value => a = value.X, 1, new Vector3(1, 0, 0), new Vector3(4, 0, 0))
            .Eased(Ease.Linear);
        Run(0.5f);
        // From 350 to 10 the turn takes the short way over 360 instead of going back through 180.
        Assert.Equal(360, view.Rotation.Z, 0.01f);
        // Halfway in time is half of the whole length of 4, not the waypoint at 1.
        Assert.Equal(2, a, 0.1f);
        view.Object.Destroy();
        Run(0.5f);
        // Destroying the object stops its turn at once. The path is not tied to the view, so it
        // runs on to 4 and ends by itself.
        Assert.Equal((360, false, false), (MathF.Round(view.Rotation.Z), turn.IsAlive, path.IsAlive));
        Assert.Equal(4, a, 0.001f);
    }

    [Fact]
    public void Playing_allocates_nothing()
    {
        new Sequence().Append(A(1)).Join(B(5)).Append(new Sequence().Append(A(0)).Looped(2, LoopKind.Yoyo)).Looped();
        // The first nine seconds, three full loops, leave room for allocations that happen once,
        // before the counting starts.
        Run(9);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(9);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Eases_start_and_end_where_they_should()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal((0, 1), (ease.At(0), ease.At(1)));
            // Shortly after the start and before the end, a value must still be near 0 or 1, so no
            // ease may jump there.
            Assert.InRange(MathF.Abs(ease.At(0.001f)), 0, 0.07f);
            Assert.InRange(ease.At(0.999f), 0.93f, 1.07f);
        }
        // OutBack has to overshoot its end, while the quadratic eases give 0.5² and 1 - 0.5².
        Assert.True(Ease.OutBack.At(0.6f) > 1 && Ease.InQuad.At(0.5f) == 0.25f && Ease.OutQuad.At(0.5f) == 0.75f);
    }
}
