/*
 * Tests the queue that brings work to the main thread, the helpers for background and parallel
 * work, and a byte stream between writer and reader. The test's own thread plays the main thread:
 * requests run when it calls ExecuteTasks or waits in the sandbox's Until. A worker that waits for
 * the main thread therefore finishes only while the test keeps pumping.
 */
using Engine.Hosting;
using Kestro.Threading;

namespace Kestro.Tests;

public sealed class ThreadingTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void The_main_thread_takes_one_request_a_frame_in_order()
    {
        var said = new List<int>();
        var queue = KestroSynchronizationContext.instance!;
        for (var i = 0; i < 3; i++)
            queue.Post(state => said.Add((int)state!), i);
        Assert.Empty(said);
        // Post only queues, and one pump runs one request. The fourth pump finds an empty queue
        // and changes nothing, hence the Min.
        for (var pump = 1; pump <= 4; pump++)
        {
            queue.ExecuteTasks();
            Assert.Equal(Enumerable.Range(0, Math.Min(pump, 3)), said);
        }
        // On the main thread both calls run their callback at once. Waiting for a pump would never
        // end, as this same thread does the pumping.
        queue.Send(_ => said.Add(9), null);
        KestroThreadingUtil.RunOnMainThreadAsSoonAsPossible(_ => said.Add(10), "");
        Assert.Equal([9, 10], said[^2..]);
    }

    [Fact]
    public void A_sender_waits_for_its_request_and_hears_of_its_error()
    {
        var queue = KestroSynchronizationContext.instance!;
        var onMain = false;
        var sent = Task.Run(() => queue.Send(_ => onMain = KestroThreadingUtil.IsMainThread(), null));
        // Send blocks its worker until the main thread has run the callback, so the test must pump
        // here instead of waiting on the task.
        _box.Until(() => sent.IsCompletedSuccessfully);
        Assert.True(onMain);

        var failing = Task.Run(() => queue.Send(_ => throw new InvalidOperationException("broken"), null));
        // The error appears on both sides: it leaves the pump on the main thread, and it fails the
        // sender's task, where Wait wraps it in an AggregateException.
        Assert.Throws<InvalidOperationException>(() => _box.Until(() => failing.IsCompleted));
        Assert.Throws<AggregateException>(failing.Wait);
    }

    [Fact]
    public void A_pause_spares_the_main_thread_and_has_an_end()
    {
        var start = Environment.TickCount64;
        // The first pause is skipped because this is the main thread. The second is not skipped,
        // so it returns only if an endless pause is cut short; both must fit into 30 seconds.
        KestroThreadingUtil.MakeThreadSleep(60_000, excludeMainThread: true);
        KestroThreadingUtil.MakeThreadSleep(Timeout.Infinite, excludeMainThread: false);
        Assert.InRange(Environment.TickCount64 - start, 0, 30_000);
    }

    [Fact]
    public void A_background_error_is_logged_and_ends_the_sequence()
    {
        // A continuation after the failure would add 100 and the good one adds 1, so a total of 1
        // shows that only the second sequence went on.
        var continued = 0;
        KestroThreadingUtil.RunInBackgroundAndContinueInMainThread(
            () => throw new InvalidOperationException("broken"),
            _ => continued += 100,
            ""
        );
        KestroThreadingUtil.RunInBackgroundAndContinueInMainThread(() => { }, _ => continued++, "");
        // The two jobs may end in either order, so both outcomes are awaited.
        _box.Until(() => continued > 0 && _box.Logged(LogLevel.Error).Length > 0);
        Assert.Equal(1, continued);
        Assert.Contains("broken", _box.Logged(LogLevel.Error).Single());
    }

    [Fact]
    public void Parallel_work_keeps_to_its_limit()
    {
        var now = 0;
        var most = 0;
        var done = 0;
        KestroThreadingUtil.ExecuteInParallelTasks(
            2,
            [
                .. Enumerable.Repeat(
                    () =>
                    {
                        // `now` counts the jobs running at this moment and `most` keeps the peak;
                        // the short sleep gives jobs time to overlap.
                        most = Math.Max(most, Interlocked.Increment(ref now));
                        Thread.Sleep(5);
                        Interlocked.Decrement(ref now);
                        Interlocked.Increment(ref done);
                    },
                    5
                ),
            ]
        );
        Assert.Equal(5, done);
        Assert.InRange(most, 1, 2);
    }

    [Fact]
    public void Bytes_come_out_as_they_went_in()
    {
        using var stream = new KestroProducerConsumerMemoryStream(4);
        stream.Write("abc"u8);
        // This makes five bytes, more than the 4 given to the constructor, and none may be lost.
        stream.Write("de"u8);
        var read = new byte[10];
        Assert.Equal(2, stream.Read(read, 0, 2));
        Assert.Equal(3, stream.Length);
        stream.Write("f"u8);
        // Eight bytes are asked for but only "cdef" is left, so the read returns 4; on the empty
        // stream it returns 0 instead of waiting.
        Assert.Equal(4, stream.Read(read, 2, 8));
        Assert.Equal("abcdef"u8, read.AsSpan(0, 6));
        Assert.Equal(0, stream.Read(read, 0, 1));
    }
}
