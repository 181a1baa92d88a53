/*
 * Measures what it costs to change the player's state while as many observers listen as the menus
 * have. WatchLikeTheMenus subscribes them first, since a change without observers would leave out
 * the work of publishing. The local Change is then timed in two ways: its best time against a
 * plain copy of as many bytes, and its worst among a thousand single runs.
 */
using System.Diagnostics;
using Pexa.Meta.State;

namespace Pexa.Bench;

static class PlayerStateRows
{
    /// <summary>Measures one change of the player while the menus are open.</summary>
    [Row]
    static void PlayerChange(Measure measure)
    {
        using var state = new PlayerState(PlayerConverter.Convert(new pexaDTO.Player()));
        WatchLikeTheMenus(state);
        // Only the length matters: it sets how much the other side of the comparison copies.
        var bytes = new byte[Player.SizeOf()];

        measure.Compare(
            "clone, change and publish the player, 90 observers",
            1,
            Change,
            "a new copy of its bytes",
            () => bytes = [.. bytes],
            limit: 3
        );

        // Compare keeps the quickest sample, which hides a rare pause. Here each change is timed
        // alone and the slowest counts, with a limit of about one frame at 60 frames a second.
        var longest = TimeSpan.Zero;
        for (var i = 0; i < 1000; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Change();
            longest = TimeSpan.FromTicks(Math.Max(longest.Ticks, Stopwatch.GetElapsedTime(start).Ticks));
        }
        measure.Took("the longest of a thousand changes in a row", longest, TimeSpan.FromMilliseconds(16));

        // Raises the value at each call, so the observers of StylePoints have a real difference to
        // see each time.
        void Change() => state.Change(player => player.PlayerProgress.StylePoints++);
    }

    /// <summary>
    /// The calls of Watch add 88 observers and the two subscriptions after them make 90, the number
    /// in the name of the measurement; change them together.
    /// </summary>
    static void WatchLikeTheMenus(PlayerState state)
    {
        Watch(38, player => player.PlayerProgress.StylePoints);
        Watch(10, player => player.PlayerId);
        Watch(6, player => player.FandraPassSeason.Paid);
        Watch(9, player => player.FandraPassSeason);
        Watch(8, player => player.PlayerCustomization);
        Watch(4, player => player.QuestData);
        Watch(4, player => player.GetHeroById(1));
        Watch(4, player => player.ScheduledEraseDate);
        Watch(3, player => player.GachaData);
        Watch(1, player => player.PendingOrders);
        Watch(1, player => player);
        state.PendingOrderAddAsObservable().Subscribe();
        state
            .ObserveAdd((player, i) => player.Heroes(i), player => player.HeroesLength, EmptyHelper.IsEmpty)
            .Subscribe();

        void Watch<T>(int observers, Func<Player, T> part)
        {
            // Each pass makes a separate observation, so the selector runs for each observer and
            // isn't shared among them.
            for (var i = 0; i < observers; i++)
                state.Observe(part).Subscribe();
        }
    }
}
