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

/// <summary>The "monkey" line of a journey: lets a <see cref="Monkey"/> loose on the game while the connection comes
/// and goes. It fails if input stays blocked, or if client and server hold different players although everything has
/// been sent.</summary>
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
    const int MostStepsToComeBack = 2000;
    const int MostStepsUnderOneBlock = 700;
    const int StepsBetweenComparisons = 20;
    const int MeanStepsBetweenTroubles = 120;
    const int MeanStepsOfAnOutage = 15;
    const int MeanStepsOfASlowLine = 30;
    const int StepsOfARound = 15;
    const double SecondsBetweenBlockChecks = 5;

    /// <summary>Time after which blocked input is a fault. It is longer than any time-out of the game, and must pass
    /// both in the game's time and in real time.</summary>
    static readonly TimeSpan BlockLimit = TimeSpan.FromSeconds(45);

    /// <summary>Time that an event of the server may take to arrive.</summary>
    static readonly TimeSpan ArrivalLimit = TimeSpan.FromSeconds(10);

    readonly Random _random = new((int)tools.Options.Seed + (int)line.Number(0));
    readonly int _stepsBetweenTroubles = line.After("troubles") is >= 0 and var every
        ? (int)line.Number(every)
        : MeanStepsBetweenTroubles;
    readonly Queue<string> _lastSteps = [];
    readonly Stopwatch _blockedInRealTime = new();
    double _lastFreeAt = tools.Host.Time.UnscaledElapsed;
    int _exceptionsReported = Log.ExceptionCount;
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

        // After its last step the monkey goes on without troubles, until the game is in a state that can be compared.
        for (_step = 1; _step <= steps || _stepsUncompared > 0; _step++)
        {
            if (_step > steps + MostStepsToComeBack)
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
            ReportExceptions();
            CheckForBlock();

            // A new login would hide a difference, so the players are compared before each trouble.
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

    /// <summary>True in the menus, online, with no request under way.</summary>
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

        // On loopback, answers arrive before the next press. Only a slow line lets presses and answers cross.
        var isSlow = servers.Meta.Lag > TimeSpan.Zero;
        if (isSlow ? OneIn(MeanStepsOfASlowLine) || !mayBegin : mayBegin && OneIn(_stepsBetweenTroubles))
            return [isSlow ? "server lag 0" : OneOf("server lag 0.1", "server lag 0.3", "server lag 1")];

        // A match runs in real time, so it is cut short.
        if (matches.IsInRound && _step % StepsOfARound == 0)
            return [OneOf("match win", "match win", "match bots-win 11", "match die")];
        if (!mayBegin || !OneIn(_stepsBetweenTroubles * (matches.IsPlayed ? 3 : 1)))
            return null;
        _troubles++;
        if (OneIn(5))
            return ["away 2"];
        var trouble = OneOf("server drop", "server drop", "server drop", "server stop", "server stop", "server kick");
        return OneIn(4) ? [$"server skip {_random.Next(1, 60)}", trouble] : [trouble];
    }

    IEnumerable<JourneyStep> Do(List<string> lines)
    {
        _lastSteps.Enqueue($"{_step, 6}: {string.Join("; ", lines.Where(one => !one.StartsWith("look")))}");
        if (_lastSteps.Count > RememberedSteps)
            _lastSteps.Dequeue();
        return lines.SelectMany(tools.Journey!.Play);
    }

    /// <summary>Waits until a search for a match has ended, in two of three cases. It takes seconds of real time, in
    /// which the monkey would always find the button that cancels it.</summary>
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

            // The server's player is converted to the client's record and back, so that missing values look alike on
            // both sides.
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

    /// <summary>Fails if input stays blocked: a dialog can't be left, or nothing on the screen can be pressed. Rounds
    /// of a match are left out, because they are played with keys.</summary>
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

    /// <summary>Prints the last steps when an exception has been logged. It fails the run only at the end, since the
    /// monkey may find more until then.</summary>
    void ReportExceptions()
    {
        if (Log.ExceptionCount == _exceptionsReported)
            return;
        _exceptionsReported = Log.ExceptionCount;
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

    string OneOf(params string[] choices) => choices[_random.Next(choices.Length)];
}
