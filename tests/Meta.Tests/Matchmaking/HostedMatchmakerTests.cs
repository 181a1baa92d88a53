/*
 * Drives the hosted matchmaker against a service in memory that gives scripted answers, and checks
 * the outcome and the number of tickets. The matchmaker runs as a task that moves on with the
 * frames of the GameHost. The test therefore queues the answers, starts the run, plays frames,
 * cancels, and plays a few more before it looks at the result.
 */
using Engine.Hosting;
using Pexa.Matchmaking;
using Pexa.Matchmaking.Hosted;

namespace Pexa.Meta.Tests;

public sealed class HostedMatchmakerTests
{
    static readonly Dictionary<string, Assignment> Answers = new()
    {
        ["waiting"] = new(AssignmentStatus.InProgress),
        ["found"] = new(AssignmentStatus.Found, Ip: "127.0.0.1", Port: 7000),
        ["portless"] = new(AssignmentStatus.Found, Ip: "127.0.0.1"),
        ["full"] = new(AssignmentStatus.Failed, Assignment.CapacityError),
        ["failed"] = new(AssignmentStatus.Failed, "No"),
        ["timeout"] = new(AssignmentStatus.Timeout),
    };

    /// <summary>
    /// A RetryCount of 2 allows three tickets in all: after the third full answer the run ends in
    /// an error and found is not reached. Other failures end it with the first ticket, and so does
    /// a match found without a port. Waiting goes on under one ticket until the cancellation.
    /// </summary>
    [Theory]
    [InlineData("waiting waiting found", MatchmakerPollingResult.Success, 1)]
    [InlineData("full found", MatchmakerPollingResult.Success, 2)]
    [InlineData("full full full found", MatchmakerPollingResult.MatchAssignmentError, 3)]
    [InlineData("failed found", MatchmakerPollingResult.MatchAssignmentError, 1)]
    [InlineData("timeout found", MatchmakerPollingResult.MatchAssignmentError, 1)]
    [InlineData("portless", MatchmakerPollingResult.MatchAssignmentError, 1)]
    [InlineData("waiting", MatchmakerPollingResult.TicketCancellationError, 1)]
    public void Only_a_full_fleet_is_tried_again(string answers, MatchmakerPollingResult expected, int tickets)
    {
        Log.Quiet = true;
        using var host = new GameHost { Strict = true };
        using var patience = new CancellationTokenSource();
        var service = new MemoryMatchmakingService();
        foreach (var answer in answers.Split(' '))
            service.Answers.Enqueue(Answers[answer]);
        var agent = new IndependentMatchmakerTicketAgent(service, new NoPlayerAuthentication(), new Somebody());
        var options = new MatchmakingOptions(new SingleMatchmakingOptions("blitz"), RetryCount: 2);

        MatchmakerPollingResult? result = null;
        // The continuation runs synchronously, so the result is set within the frame that ends the
        // run. It stays null if the run never ends, which fails the comparison.
        new HostedMatchmaker(service)
            .StartMatchmaking(agent, options, [], patience.Token)
            .ContinueWith(
                run => result = run.Result.Result,
                CancellationToken.None,
                TaskContinuationOptions.ExecuteSynchronously,
                TaskScheduler.Default
            );
        host.RunFrames(10, delta: 1);
        // Ends a run that is still waiting; one that has already finished keeps its result. The
        // two frames after it let the cancellation come through.
        patience.Cancel();
        host.RunFrames(2, delta: 1);

        Assert.Equal(expected, result);
        Assert.Equal(tickets, service.TicketsCreated);
    }

    sealed class Somebody : IPlayerIdProvider
    {
        public long PlayerId => 1;
    }
}
