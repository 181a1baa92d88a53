/*
 * Controls the bots of the running match. Disabling, spawning and rating are sent as requests
 * through CheatedMatch, while drawing the ways changes the local world directly. All of them need
 * a match that has begun, since CheatedMatch throws otherwise.
 */
using Engine.Entities;
using Pexa.Client.Bots;
using Pexa.Common.Player;
using Pexa.Common.RPC.Cheats;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Match/Bots/Disable")]
public sealed class DisableBotsCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Disabled")]
    public bool IsDisabled = true;

    public override void Execute() => Match.Send(new DisableBotsRpc { Disabled = IsDisabled });
}

[ExecutableCommand("Match/Bots/Spawn", Description = "Not while bots are disabled.")]
public sealed class SpawnBotsCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Count")]
    public int Count = 1;

    /// <summary>
    /// The range is checked before the cast, because a byte would wrap: 257 would become 1.
    /// </summary>
    public override void Execute() =>
        Match.Send(new SpawnBotRpcRequest { BotCount = (byte)Within(Count, 1, MatchCheatSystem.MaxPlayers, "Count") });
}

[ExecutableCommand("Match/Bots/Set rating")]
public sealed class SetBotRatingCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Rating")]
    public int Rating = 1000;

    public override void Execute() => Match.Send(new SetBotRatingRpcRequest { Rating = Rating });
}

[ExecutableCommand(
    "Match/Bots/Draw ways",
    Description = "Spawn points; without a server also the islands and links of bots."
)]
public sealed class DrawWaysCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Drawn")]
    public bool IsDrawn = true;

    public override void Execute()
    {
        // Existing markers are destroyed in either case, so repeated runs leave at most one
        // DrawWays entity, and none when drawing is turned off.
        Match.World.Query<DrawWays>().DestroyAll();
        if (IsDrawn)
            Match.World.Create(new DrawWays());
    }
}
