using System.Numerics;
using Engine.Entities;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.Player;
using Pexa.Common.RPC;
using Pexa.Common.RPC.Cheats;
using Pexa.Common.Score;
using Pexa.Generated;
using Pexa.Hosted;
using Pexa.Server.Dto;
using Pexa.Servers.Match;
using PlayerStats = Pexa.Common.Player.PlayerStats;

namespace Pexa.Tests;

public sealed class RoundAnalyticsTests : IMatchListener
{
    static readonly ItemType Mallet = new(1);

    CoreAnalyticsData? _analytics;

    void IMatchListener.PlayerEntered(long playerId) { }

    void IMatchListener.RoundEnded(
        int round,
        bool isLast,
        IReadOnlyList<PlayerStats> players,
        CoreAnalyticsData? analytics
    ) => _analytics = analytics;

    void IMatchListener.PlayerLeft(long playerId) { }

    [Fact]
    public void They_tell_what_happened_in_the_round()
    {
        using var match = new NetMatch(
            new MatchPlan
            {
                Level = "toybox",
                Guests = 1,
                AllowsCheats = true,
                BattleId = "battle",
                Listener = this,
            },
            new LineQuality()
        );
        var server = match.Server.World;
        match.Client.World.System<WanderSystem>().Enabled = false;
        sbyte chosen = -1;
        match.Stepped += SendChoice;
        match.Until(() => match.Server.State == GameFlowState.Ready);
        match.Client.World.CreateRpcCommandRequest(new DisableBotsRpc { Disabled = true });
        match.Run(0.5);
        var me = match.PlayerWith(1);
        Show(7);
        match.UntilPlay();
        var hero = NetMatch.HeroOf(server, me);

        Show(7);
        Show(6);
        Show(1);
        match.Run(4);

        // From a dispenser, to the ground, and up again.
        var dispenser = server.Query<ItemDispenser>().First;
        server.Get<ItemDispenserState>(dispenser) = new ItemDispenserState { CurrentItem = Mallet };
        server.Get<ItemConsumableData>(dispenser).Charges = 5;
        Take(dispenser);
        Press(Buttons.Drop);
        match.Run(3);
        if (server.Get<ItemHandCharacter>(hero).Type == ItemType.None)
            Take(server.Query<TemporaryDispenserTag>().First);

        // One blow for two.
        match.Run(1);
        var victims = match
            .Server.Standings()
            .Select(player => NetMatch.HeroOf(server, player.Player))
            .Where(other => other != hero)
            .ToArray();
        var transform = server.Get<LocalTransform>(hero);
        foreach (var (index, victim) in victims.Index())
            server.Get<LocalTransform>(victim).Position = transform.TransformPoint(
                new Vector3(index * 0.5f - 0.25f, index < 2 ? 0 : 50, 0.9f)
            );
        Press(Buttons.Tap);
        match.Run(2);

        server.Create(new AddScoreRequest { Player = me, Score = 4 });

        // What stays chosen while the hero dies was picked once.
        chosen = 7;
        match.Run(0.3);
        match.Client.World.CreateRpcCommandRequest(
            new KillPlayerRpcRequest { PlayerId = server.Get<Common.Requests.Identity>(me).ID }
        );
        match.Run(5);
        match.EndRound();
        match.Run(0.1);

        var round = _analytics!;
        Assert.Equal(("battle", "toybox", 5), (round.BattleId, round.Map, round.TimestampDelay));
        Assert.Equal([(2, 1)], Uses(round.EmojiUsageBeforeMatchData));
        Assert.Empty(round.TauntUsageBeforeMatchData);
        Assert.Equal([(2, 2), (1, 1)], Uses(round.EmojiUsageOnMatchData));
        Assert.Equal([(1, 1)], Uses(round.TauntUsageOnMatchData));

        // Two kills with 6 points each, and 4 points for nothing.
        Assert.Equal([1, 1], round.ActivePlayers);
        Assert.Equal([0, 16], round.PointsEarnedDelta);
        Assert.Equal((16, 16), (round.AvgLoserScore, round.AvgPlayersPointsBetweenResp));
        Assert.Equal((2, 1), (round.AvgPlayersKillsDone, round.AvgPlayersDeath));

        // The hero is dead for the two seconds before the respawn.
        Assert.Equal(2, round.AvgPlayersTimeWithNoControl, 0.1f);
        Assert.InRange(round.AvgPlayersTimeBetweenResp, round.RoundLength - 5, round.RoundLength - 2);

        var mallet = Assert.Single(round.PickupsData);
        Assert.Equal(("Mallet", 12), (mallet.PickupType, mallet.TotalPointEarned));
        Assert.Equal((1, 1), (mallet.PickItemFromDispenserCount, mallet.PickItemFromGroundCount));
        Assert.InRange(mallet.TotalPlayersWithPickupDuration, 5, 10);
        Assert.Equal(1, mallet.UseCount);
        Assert.Equal([("Ground", 1)], mallet.SeriesTypes.Select(series => (series.SeriesType, series.UseCount)));
        Assert.Equal([(1, 2)], mallet.AttackTypes.Select(attack => (attack.LandCount, attack.HitCount)));

        static IEnumerable<(int, int)> Uses(IEnumerable<CustomizationUsedData> uses) =>
            uses.Select(use => (use.Id, use.UsageCount));

        void SendChoice()
        {
            var world = match.Client.World;
            var tick = world.Singleton<NetworkTime>().InputTargetTick;
            foreach (var row in world.Query<OwnedLocally, Health>())
                if (!row.Get<Health>().IsDead)
                    world.Buffer<Input>(row.Entity).Put(Input.None with { Tick = tick, EmojiSlot = chosen });
        }

        void Take(Entity from)
        {
            server.Get<LocalTransform>(hero).Position = server.WorldTransform(from).Position;
            match.Until(() => server.Get<ItemHandCharacter>(hero).Type == Mallet, 2);
        }

        void Press(Buttons button) => Force(button, -1);

        void Show(sbyte slot) => Force(default, slot);

        // It is held for one tick only. The client sends its own commands again, which say otherwise for the ticks before.
        void Force(Buttons button, sbyte slot)
        {
            var input = new ForcedInput(me, NetMatch.Now(server))
            {
                Button = button,
                Slot = slot,
                TicksHeld = 3,
            };
            server.Create(input);
            match.Run(0.3);
        }
    }
}
