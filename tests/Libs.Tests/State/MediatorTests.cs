/*
 * Checks the command queue, the message bus and a list that can change while it is walked. For the
 * queue, this class is its own resolver: each dispatched Job gets a handler that writes the job's
 * name to _happened when it starts, and Run adds how it ended. The order of entries in that list
 * is therefore what the test judges.
 */
using System.Reactive;
using System.Reactive.Subjects;
using Engine.Hosting;
using Kestro.GameMessages;
using Kestro.Mediator;
using Kestro.Networking;

namespace Kestro.Tests;

public sealed class MediatorTests : IMediatorResolver, IDisposable
{
    readonly Sandbox _box = new();
    readonly List<string> _happened = [];
    readonly MediatorWithQueue _mediator;

    public MediatorTests() => _mediator = new MediatorWithQueue(new Mediator.Mediator(this));

    public void Dispose() => _box.Dispose();

    /// <summary>
    /// The type is ignored because Job is the only command dispatched here. All handlers share one
    /// list.
    /// </summary>
    public object Resolve(Type contractType) => new Job.Handler(_happened);

    /// <summary>Command that runs until the test ends it.</summary>
    sealed record Job(string Name, bool Throws = false) : IQueuedCommand
    {
        public Subject<Unit> End { get; } = new();

        public sealed class Handler(List<string> happened) : AsyncCommandHandler<Job>
        {
            protected override IDisposable Handle(IObserver<Unit> observer, Job job)
            {
                happened.Add(job.Name);
                // The name is noted before the throw, so a job that fails at once still shows that
                // its turn came.
                return job.Throws ? throw new InvalidOperationException() : job.End.Subscribe(observer);
            }
        }
    }

    /// <summary>Dispatches a job and logs how it ends. Like most subscribers, this one unsubscribes as soon as it hears
    /// of the end.</summary>
    IDisposable Run(Job job) =>
        _mediator
            .Dispatch(job)
            .Subscribe(_ => { }, _ => _happened.Add($"{job.Name} failed"), () => _happened.Add($"{job.Name} done"));

    [Fact]
    public void Queued_requests_run_one_at_a_time_however_each_ends()
    {
        Job[] jobs = [new("a"), new("b", Throws: true), new("c"), new("never"), new("d"), new("e"), new("f")];
        var subscriptions = Array.ConvertAll(jobs, Run);
        Assert.Equal(["a"], _happened);

        // The job "never" is withdrawn while it still waits, so its name must not appear at all.
        subscriptions[3].Dispose();
        jobs[0].End.OnCompleted();
        jobs[2].End.OnError(new IOException());
        // By now d is running, because c failed. Unsubscribing counts as its end and lets e start,
        // without a "d done".
        subscriptions[4].Dispose();
        // Job a ended long ago; if disposing of it freed the queue once more, f would start beside
        // e.
        subscriptions[0].Dispose();

        // After a failure the next job starts before the subscriber hears of it: "c" stands before
        // "b failed", and "d" before "c failed".
        Assert.Equal(["a", "a done", "b", "c", "b failed", "d", "c failed", "e"], _happened);
        _mediator.Dispose();
        // The end of e would normally start f, but the mediator is disposed of.
        jobs[5].End.OnCompleted();
        Assert.DoesNotContain("f", _happened);
    }

    [Fact]
    public void The_bus_delivers_queued_messages_with_the_next_frame_and_outlives_a_failing_listener()
    {
        GameMessenger.Initialize();
        var failing = new Listener(_ => throw new IOException());
        _ = new Listener(message => _happened.Add(message.Cmd));
        GameMessenger.SendMessage(new StartRequestMessage(1, "later"));
        GameMessenger.SendMessageInstantly(new StartRequestMessage(2, "now"));
        // The failing listener has heard only the instant message. It is gone before the frame
        // delivers the queued one, hence the single logged exception.
        GameMessenger.RemoveListener(failing);
        _box.Host.RunFrames(1);

        Assert.Equal(["now", "later"], _happened);
        Assert.Single(_box.Logged(LogLevel.Exception));
        GameMessenger.Initialize();
    }

    [Fact]
    public void A_list_that_is_being_walked_loses_what_is_removed_only_with_the_next_walk()
    {
        var list = new LazyList<string>();
        list.Add("a");
        list.AddNotExist("a");
        list.AddNotExist("b");
        // The list handed out here keeps "a" after the removal; only the next Get shows the
        // change.
        var walked = list.Get();
        list.Remove("a");
        Assert.Equal(["a", "b"], walked);
        Assert.Equal(["b"], list.Get());
    }

    sealed class Listener(Action<StartRequestMessage> hear) : SpecificGameMessageListener<StartRequestMessage>
    {
        protected override void OnSpecificMessage(StartRequestMessage message) => hear(message);
    }
}
