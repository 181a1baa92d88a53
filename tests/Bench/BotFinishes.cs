/*
 * Races eleven bots per seed on the chosen maps and prints how they did. Run splits the arguments
 * into maps and seeds and creates one instance per map, whose lists of runners, times and falls
 * grow over its seeds until Print sums them up. Race starts a match, fills it with bots and calls
 * Watch at regular intervals until the bots have arrived or play ends. Watch updates a bot's
 * Runner, records arrivals and falls, and describes where the bot is, for the report on those that
 * never arrive.
 */
using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Transforms;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.GameRule.Race;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Local;

namespace Pexa.Bench;

/// <summary>Lets bots run a race with one seed after the other. Reports who never arrives and where they stay, where
/// bots fall, and what they ride.</summary>
sealed class BotFinishes(MatchContent content, string map)
{
    /// <summary>
    /// Race counts 60 ticks as a second, so looking every 6 ticks gives arrival times in steps of
    /// 0.1 s.
    /// </summary>
    const int Bots = 11,
        TicksBetweenLooks = 6;

    /// <summary>Falls are counted by cubes with this side, in metres.</summary>
    const float Cell = 4;

    static readonly string[] Maps = ["first-steps", "candy-volcano", "last-train", "training"];
    /// <summary>
    /// These must match the names of the state machine's states exactly, since Print looks them up
    /// in the states a runner was seen in.
    /// </summary>
    static readonly string[] Moves = ["Rope", "Rail", "WallRun"];

    sealed class Runner
    {
        /// <summary>
        /// The last position where the bot was seen alive and on the ground; a fall is counted
        /// there.
        /// </summary>
        public Vector3 Footing;
        /// <summary>
        /// The result of the previous look, so that a bot that stays dead over several looks counts
        /// as one fall.
        /// </summary>
        public bool IsDead;
        public bool HasFinished;
        /// <summary>
        /// Filled only at looks, so a state that begins and ends between two of them is missed.
        /// </summary>
        public readonly HashSet<string> States = [];
    }

    readonly List<Runner> _runners = [];
    readonly List<float> _times = [];
    readonly List<Vector3> _falls = [];

    /// <param name="arguments">Maps, and seeds as "7" or "1-20".</param>
    /// <returns>Whether all have finished.</returns>
    public static bool Run(string[] arguments)
    {
        Log.Quiet = true;
        var content = new MatchContent(ContentFolder.Find());
        var maps = arguments.Where(argument => !char.IsDigit(argument[0])).ToArray();
        // Except also removes repeated arguments, but overlapping ranges still race a seed twice:
        // "1-3" and "2-4" give 1, 2, 3, 2, 3, 4.
        var seeds = arguments.Except(maps).DefaultIfEmpty("1-5").SelectMany(Seeds).ToArray();
        var haveAllFinished = true;
        foreach (var map in maps.Length > 0 ? maps : Maps)
        {
            var finishes = new BotFinishes(content, map);
            foreach (var seed in seeds)
                finishes.Race((uint)seed);
            finishes.Print();
            // A runner adds one time when it finishes, so equal counts mean that nobody is
            // missing. One incomplete map makes the result false, but the remaining maps still
            // run.
            haveAllFinished &= finishes._times.Count == finishes._runners.Count;
        }
        return haveAllFinished;
    }

    static IEnumerable<int> Seeds(string range)
    {
        // "7" has a single end that serves as first and last, which gives one seed; "1-20" gives
        // 20. A range that runs backwards, such as "5-3", makes the count negative and throws.
        var ends = Array.ConvertAll(range.Split('-'), int.Parse);
        return Enumerable.Range(ends[0], ends[^1] - ends[0] + 1);
    }

    void Race(uint seed)
    {
        using var host = new GameHost();
        // Disposal runs in reverse order, so the match goes before the host that runs its world.
        using var match = new LocalMatch(content, map, seed);
        host.Add(match.World);
        while (match.State == GameFlowState.Startup)
            host.RunFrames(1);
        // Bots that are already in the match count too: with 3 present, 8 more are requested.
        for (var count = match.Standings().Count(player => player.IsBot); count < Bots; count++)
            match.World.Create(new BotSpawnRequest { ReadyToPlay = true });
        while (match.State != GameFlowState.Play)
            host.RunFrames(1);
        // One more than the number of bots, so the bots' arrivals alone can't reach it.
        match.World.Singleton<GameFlowData>().RoundCtx.TeamsToPass = Bots + 1;

        // Runners are keyed by the player, not the hero, because a player can be without a hero
        // for a while.
        var runners = match
            .Standings()
            .Where(player => player.IsBot)
            .ToDictionary(player => player.Player, _ => new Runner());
        _runners.AddRange(runners.Values);
        // Holds the latest description of each runner. The loop below runs at least once, since
        // the match has just entered Play, so the report at the end finds an entry for everyone.
        var whereabouts = new Dictionary<Runner, string>();
        for (var ticks = 0; match.State == GameFlowState.Play; ticks += TicksBetweenLooks)
        {
            foreach (var (player, runner) in runners)
                if (!runner.HasFinished)
                    whereabouts[runner] = Watch(match.World, player, runner, ticks / 60f);
            // Leaves before the report below, which is only for races that end with someone still
            // on the way.
            if (runners.Values.All(runner => runner.HasFinished))
                return;
            host.RunFrames(TicksBetweenLooks);
        }
        foreach (var runner in runners.Values.Where(runner => !runner.HasFinished))
            Console.WriteLine($"  {map}, seed {seed}: one stays {whereabouts[runner]}");
    }

    /// <returns>A description of where the runner is.</returns>
    string Watch(World world, Entity player, Runner runner, float seconds)
    {
        if (world.Get<PassedTag>(player).IsPassed || world.Get<WinnerTag>(player).IsWinner)
        {
            runner.HasFinished = true;
            _times.Add(seconds);
            return "";
        }
        var hero = world.Get<CharacterLink>(player).CharacterEntity;
        if (!world.Exists(hero))
            return "without a hero";
        var position = world.Get<LocalTransform>(hero).Position;
        var state = world.Get<LocoStateMachineComponent>(hero).CurrentStateName;
        var isDead = world.Get<Health>(hero).IsDead;
        // Only the change from alive to dead counts. The last footing is stored instead of the
        // current position, which shows where the bot left the ground rather than where it died.
        if (isDead && !runner.IsDead)
            _falls.Add(runner.Footing);
        if (!isDead && world.Get<Engine.Character.KinematicCharacterBody>(hero).IsGrounded)
            runner.Footing = position;
        // Has to come after the comparison above, which needs the value of the previous look.
        runner.IsDead = isDead;
        runner.States.Add(state);
        return $"at {position:0.0} in '{state}', behind gate {world.Get<RaceCheckpointReachComponent>(hero).Checkpoint}";
    }

    void Print()
    {
        _times.Sort();
        // The times are sorted, so first, middle and last can be read by index. With 30, 40, 50
        // and 60 the middle is index 2, which is 50.
        var times =
            _times.Count == 0
                ? ""
                : $", in {_times[0]:0}/{_times[_times.Count / 2]:0}/{_times[^1]:0} s (first/middle/last)";
        // Counts the runners that were seen in a state at least once, not how often they used it.
        var moves = Moves.Select(move => $"{move} {_runners.Count(runner => runner.States.Contains(move))}");
        // Dividing by the cell and rounding groups nearby falls: an x of 5 becomes 1.25 and then
        // 1, the cube around x = 4. The printed place is the average of the falls in the cube, not
        // its centre.
        var worst = _falls
            .GroupBy(position => Vector3.Round(position / Cell))
            .OrderByDescending(falls => falls.Count())
            .Take(5)
            .Select(falls => $"{falls.Count()} from {falls.Aggregate(Vector3.Add) / falls.Count():0}");
        Console.WriteLine($"{map}: {_times.Count} of {_runners.Count} finish{times}; {string.Join(", ", moves)}");
        Console.WriteLine($"  {_falls.Count} falls: {string.Join("; ", worst)}");
    }
}
