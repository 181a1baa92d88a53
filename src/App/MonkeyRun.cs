using System.Diagnostics;
using Engine.Hosting;
using Engine.UI;
using Engine.UI.Journeys;
using Kestro.Networking;
using Kestro.Offline.Queue;
using Kestro.UIBlocker;
using Pexa.Meta.Installers;
using Pexa.Meta.Network;
using Pexa.Meta.State;
using Pexa.Platform;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>The "monkey" line of a journey: lets a <see cref="Monkey"/> loose on the game while the connection comes and goes. It fails
/// where input stays blocked, or where client and server hold different players once all is said between them.</summary>
sealed class MonkeyRun(
    JourneyLine line,
    StageTools tools,
    UserInterface ui,
    GameSession session,
    OwnServers servers,
    PlayedMatches matches
)
{
    const int RememberedSteps = 25;
    const int MostStepsInOnePlace = 2000;
    const int MostStepsUnderOneBlock = 700;
    const int StepsBetweenComparisons = 20;
    const int MeanStepsBetweenTroubles = 120;
    const int MeanStepsOfAnOutage = 15;
    const int MeanStepsOfASlowLine = 30;
    const int StepsOfARound = 15;
    const double SecondsBetweenBlockChecks = 5;

    /// <summary>Longer than any time-out of the game, both in its own time and in real time.</summary>
    static readonly TimeSpan BlockLimit = TimeSpan.FromSeconds(45);

    /// <summary>For an event that has left the server and not yet arrived.</summary>
    static readonly TimeSpan ArrivalLimit = TimeSpan.FromSeconds(10);

    readonly Random _random = new((int)tools.Options.Seed + (int)line.Number(0));
    readonly int _stepsBetweenTroubles = line.After("troubles") is >= 0 and var every
        ? (int)line.Number(every)
        : MeanStepsBetweenTroubles;
    readonly Queue<string> _lastSteps = [];
    readonly Stopwatch _blockedInRealTime = new();
    double _lastFreeAt = tools.Host.Time.UnscaledElapsed;
    int _exceptionsTold = Log.ExceptionCount;
    UIBlockData? _block;
    int _stepsUnderBlock;
    int _step;
    int _stepsUncompared;
    int _comparisons;
    int _troubles;

    public IEnumerable<JourneyStep> Play()
    {
        var monkey = new Monkey(ui, _random);
        var steps = (int)line.Number(0);
        var lastMatch = line.After("matches") is >= 0 and var at ? matches.Count + line.Number(at) : int.MaxValue;
        tools.Journey!.TakesOverQuitting = true;

        // After the last step it goes on without troubles, until the game is in a state that can be compared.
        for (_step = 1; _step <= steps || _stepsUncompared > 0; _step++)
        {
            if (_step > steps + MostStepsInOnePlace)
                throw Failure("The game doesn't come back to the menus and its server.");
            if (matches.Count >= lastMatch && !matches.IsPlayed && !servers.IsFull)
                foreach (var frame in Do(["server full"]))
                    yield return frame;

            foreach (var frame in Do(monkey.Next()))
                yield return frame;
            foreach (var frame in SitOutSearch())
                yield return frame;
            _stepsUncompared++;
            StartAgainInsteadOfQuitting();
            TellOfExceptions();
            CheckForBlock();

            // A new login would hide a difference, so each trouble is preceded by a comparison.
            var trouble = ChooseTrouble(mayBegin: _step < steps);
            if (IsCalm && (trouble != null || _stepsUncompared >= StepsBetweenComparisons || _step >= steps))
                foreach (var frame in ComparePlayers())
                    yield return frame;
            if (trouble != null)
                foreach (var frame in Do(trouble))
                    yield return frame;
        }

        tools.Journey.TakesOverQuitting = false;
        Console.WriteLine(
            $"The monkey took {_step - 1} steps on {monkey.ControlsTried} controls, through {_troubles} troubles "
                + $"and {matches.Count} matches. The players were compared {_comparisons} times."
        );
    }

    /// <summary>In the menus, online, and with nothing on its way.</summary>
    bool IsCalm =>
        servers.Meta != null
        && session.Services is { } services
        && services.Get<INetworkConnectionState>().IsNetworkEstablished()
        && !services.Get<IDarkPocketState>().IsInside
        && !services.Get<PexaSFSConnection>().HasOpenRequests
        && services.Get<IOfflineQueueSize>().Size() == 0;

    List<string>? ChooseTrouble(bool mayBegin)
    {
        if (servers.Meta == null)
            return OneIn(MeanStepsOfAnOutage) ? ["server start"] : null;

        // On loopback an answer is there before the next press; only a slow line lets presses cross it.
        var isSlow = servers.Meta.Lag > TimeSpan.Zero;
        if (isSlow ? OneIn(MeanStepsOfASlowLine) || !mayBegin : mayBegin && OneIn(_stepsBetweenTroubles))
            return [isSlow ? "server lag 0" : Any("server lag 0.1", "server lag 0.3", "server lag 1")];

        // A match runs in real time, so it is cut short.
        if (matches.IsInRound && _step % StepsOfARound == 0)
            return [Any("match win", "match win", "match bots-win 11", "match die")];
        if (!mayBegin || !OneIn(_stepsBetweenTroubles * (matches.IsPlayed ? 3 : 1)))
            return null;
        _troubles++;
        if (OneIn(5))
            return ["away 2"];
        var trouble = Any("server drop", "server drop", "server drop", "server stop", "server stop", "server kick");
        return OneIn(4) ? [$"server skip {_random.Next(1, 60)}", trouble] : [trouble];
    }

    IEnumerable<JourneyStep> Do(List<string> lines)
    {
        _lastSteps.Enqueue($"{_step, 6}: {string.Join("; ", lines.Where(one => !one.StartsWith("look")))}");
        if (_lastSteps.Count > RememberedSteps)
            _lastSteps.Dequeue();
        return lines.SelectMany(tools.Journey!.Play);
    }

    /// <summary>A search takes seconds of real time, in which the monkey would always find the way out of it.</summary>
    IEnumerable<JourneyStep> SitOutSearch()
    {
        if (servers.IsFull || !IsSearching() || OneIn(3))
            yield break;
        using var realTime = tools.Host.BeginOutsideWork();
        for (var waited = Stopwatch.StartNew(); IsSearching() && waited.Elapsed < ArrivalLimit; )
            yield return JourneyStep.Busy;

        bool IsSearching() => new ScreenReader(ui).Named("SearchWindow").Any();
    }

    IEnumerable<JourneyStep> ComparePlayers()
    {
        using var realTime = tools.Host.BeginOutsideWork();
        for (var waited = Stopwatch.StartNew(); IsCalm; )
        {
            var client = session.Services!.Get<PlayerState>().State;
            var ours = client.ToDto();

            // Through the record, so that what is absent looks the same on both sides.
            var theirs = PlayerConverter.Convert(servers.Meta!.FindPlayer(client.PlayerId)).ToDto();
            var differences = PlayerDifferences.InAll(ours, theirs);
            if (differences.Count == 0)
            {
                _comparisons++;
                _stepsUncompared = 0;
                yield break;
            }
            if (waited.Elapsed > ArrivalLimit)
                throw Failure(
                    $"The players differ in {string.Join(", ", differences)}.\nClient: {ours}\nServer: {theirs}"
                );
            yield return JourneyStep.Busy;
        }
    }

    /// <summary>Input counts as blocked while a dialog has no way out, or nothing on the screen answers a pointer. In a round
    /// the keys are all there is.</summary>
    void CheckForBlock()
    {
        var block = session.Services?.Get<IUIBlockerDataProvider>().CurrentItem.Value;
        _stepsUnderBlock = block != null && block == _block ? _stepsUnderBlock + 1 : 0;
        _block = block;
        if (_stepsUnderBlock > MostStepsUnderOneBlock)
            throw Failure($"No press leads out of the block '{block}'.");

        var now = tools.Host.Time.UnscaledElapsed;
        if (now - _lastFreeAt < SecondsBetweenBlockChecks)
            return;
        var screen = new ScreenReader(ui);
        if (matches.IsInRound || screen.Controls().Any(screen.CanPress))
        {
            _lastFreeAt = now;
            _blockedInRealTime.Restart();
            return;
        }
        _blockedInRealTime.Start();
        if (now - _lastFreeAt < BlockLimit.TotalSeconds)
            return;
        Thread.Sleep(100);
        if (_blockedInRealTime.Elapsed > BlockLimit)
            throw Failure($"Nothing can be pressed any more. The block in force: {block?.BlockReason ?? "none"}.");
    }

    /// <summary>An exception fails the run at its end; until then the monkey may find more.</summary>
    void TellOfExceptions()
    {
        if (Log.ExceptionCount == _exceptionsTold)
            return;
        _exceptionsTold = Log.ExceptionCount;
        Console.Error.WriteLine(LastSteps());
    }

    void StartAgainInsteadOfQuitting()
    {
        if (!tools.Host.App.WantsToQuit)
            return;
        tools.Host.App.WantsToQuit = false;
        session.Services?.Get<IGameRestarter>().Restart("The monkey has left the game");
    }

    Exception Failure(string problem) => line.Error($"{problem}\n{LastSteps()}\n{new ScreenReader(ui).Describe()}");

    string LastSteps() => $"The last steps with --seed {tools.Options.Seed}:\n{string.Join('\n', _lastSteps)}";

    bool OneIn(int count) => _random.Next(count) == 0;

    string Any(params string[] choices) => choices[_random.Next(choices.Length)];
}
