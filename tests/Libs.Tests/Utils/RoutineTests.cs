/*
 * Drives coroutines, delayed actions, update lists, second ticks and timers by running frames by
 * hand on a sandbox host. Time moves only by the delta given to RunFrame or RunFrames, so the
 * tests can say exactly in which frame something is due. Callbacks append to a shared list or
 * raise a counter, and the assertions read order and number from there. xUnit creates the class
 * anew for each test, so the sandbox and the list start fresh and Dispose ends the sandbox.
 */
using System.Collections;
using Engine.Hosting;
using Kestro.Routines;

namespace Kestro.Tests;

public sealed class RoutineTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly List<string> _said = [];

    public void Dispose() => _box.Dispose();

    [Fact]
    public void Steps_come_when_they_should()
    {
        // Go runs the routine up to its first yield before it returns, so "first" is there without
        // a frame.
        Routiner.Go(Outer());
        Assert.Equal(["first"], _said);
        // The callback stands for drawing: Inner starts before it, and EndOfFrame.Wait resumes
        // after it within the same frame.
        _box.Host.RunFrame(0.1f, () => _said.Add("drawn"));
        Assert.Equal(["first", "inner", "drawn", "end of frame"], _said);
        // Outer waits for the routine started by Go, which itself needs one more frame, so "last"
        // comes in the second frame.
        _box.Host.RunFrame(0.1f);
        Assert.Equal("last", _said[^1]);

        IEnumerator Outer()
        {
            _said.Add("first");
            yield return null;
            yield return Inner();
            yield return Routiner.Go(Wait());
            _said.Add("last");
        }

        IEnumerator Inner()
        {
            _said.Add("inner");
            yield return EndOfFrame.Wait;
            _said.Add("end of frame");
        }

        IEnumerator Wait()
        {
            yield return null;
        }
    }

    [Fact]
    public void Stopped_routines_let_go_and_failed_ones_are_logged()
    {
        var stopped = Routiner.Go(Held());
        Routiner.Stop(stopped);
        // A repeated Stop must do nothing: the finally block has already run, and "let go" is
        // expected once.
        Routiner.Stop(stopped);
        var failed = Routiner.Go(Failing());
        // The first frame makes the routine throw; the second shows that it is not resumed or
        // logged again.
        _box.Host.RunFrames(2);
        Assert.Equal(["let go"], _said);
        Assert.True(failed.IsOver);
        Assert.Contains("broken", _box.Logged(LogLevel.Exception).Single());

        IEnumerator Held()
        {
            try
            {
                yield return null;
                _said.Add("never");
            }
            finally
            {
                _said.Add("let go");
            }
        }

        IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException("broken");
        }
    }

    [Fact]
    public void Delays_count_real_time_and_can_be_cancelled()
    {
        // A negative delay runs the action inside the call, while a delay of zero still waits for
        // the next frame.
        Routiner.GoDelayed(() => _said.Add("at once"), -1);
        Routiner.GoDelayed(() => _said.Add("next"), 0);
        Routiner.GoDelayed(() => _said.Add("later"), 1);
        Routiner.Stop(Routiner.GoDelayed(() => _said.Add("never"), 0.5f));
        Assert.Equal(["at once"], _said);
        // With game time standing still, "later" can only come from real time: 0.5 + 0.6 passes
        // its delay of 1.
        _box.Host.TimeScale = 0;
        _box.Host.RunFrame(0.5f);
        Assert.Equal(["at once", "next"], _said);
        _box.Host.RunFrame(0.6f);
        Assert.Equal("later", _said[^1]);
    }

    [Fact]
    public void Lists_are_called_as_they_were_when_the_frame_began()
    {
        Action late = () => _said.Add("late"),
            twice = () => _said.Add("twice");
        // It comes first in the list, so the later callbacks run only if its exception is caught;
        // two frames log it twice.
        Routiner.AddUpdate(() => throw new InvalidOperationException("broken"));
        Routiner.AddUpdate(() =>
        {
            Routiner.RemoveUpdate(late);
            if (_said.Count == 0)
                Routiner.AddUpdate(() => _said.Add("new"));
        });
        Routiner.AddUpdate(late);
        Routiner.AddUpdate(twice);
        Routiner.AddUpdate(twice);
        // "late" is still called in the frame that removes it, and "new", added in that frame,
        // waits for the next one. An action added twice is called twice.
        _box.Host.RunFrame(0.1f);
        Assert.Equal(["late", "twice", "twice"], _said);
        _box.Host.RunFrame(0.1f);
        Assert.Equal(["twice", "twice", "new"], _said[3..]);
        Assert.Equal(2, _box.Logged(LogLevel.Exception).Length);

        Routiner.Clear();
        _box.Host.RunFrame(0.1f);
        Assert.Equal(6, _said.Count);
    }

    [Fact]
    public void Seconds_tick_once_however_late()
    {
        var ticks = 0;
        Routiner.AddSecondTick(() => ticks++);
        // A sum of exactly 1 does not tick yet, 1.01 does. The frame of 5 seconds ticks once, and
        // its surplus is not carried over, since the following 0.5 brings no tick.
        foreach (var (delta, expected) in new[] { (0.5f, 0), (0.5f, 0), (0.01f, 1), (0.9f, 1), (5f, 2), (0.5f, 2) })
        {
            _box.Host.RunFrame(delta);
            Assert.Equal(expected, ticks);
        }
    }

    [Fact]
    public void Timers_repeat_pause_and_change_their_period()
    {
        var fired = 0;
        using var timer = new ActionTimer(() => fired++, 2);
        _box.Host.RunFrames(3, 0.5f);
        Assert.Equal(0, fired);
        _box.Host.RunFrames(1, 0.5f);
        // Four frames of 0.5 use up the period of 2, and the timer starts again with a full one.
        Assert.Equal((1, 2f), (fired, timer.GetTimeLeft()));
        timer.Pause();
        _box.Host.RunFrames(9, 0.5f);
        timer.Resume();
        _box.Host.RunFrames(3, 0.5f);
        // Three frames after the pause leave 0.5 of 2. Shortening the period by 1 makes that -0.5,
        // but the timer fires only in the next frame and then starts with a full period of 1.
        timer.Cooldown = 1;
        Assert.Equal((1, -0.5f), (fired, timer.GetTimeLeft()));
        _box.Host.RunFrames(1, 0.5f);
        Assert.Equal((2, 1f), (fired, timer.GetTimeLeft()));

        using var bounded = new ActionTimerDeltaTime(null, 1);
        _box.Host.RunFrame(0.25f);
        // A frame of 0.25 takes only 0.1 off the period of 1, so this timer limits what a long
        // frame counts for. Its null action is accepted.
        Assert.Equal(0.9f, bounded.GetTimeLeft(), 5);
        timer.Dispose();
        timer.Dispose();
        _box.Host.RunFrames(9, 0.5f);
        Assert.Equal(2, fired);
    }
}
