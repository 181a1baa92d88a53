using Engine.Content;
using Engine.Hosting;
using Pexa.Common.Configs;
using Pexa.Common.Enums;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Matchmaking;
using Pexa.Meta.PresentationModels;
using Pexa.Servers.Match;

namespace Pexa.App;

/// <summary>Runs the servers of matches that a tester hosts. They obey cheats, and their matches earn
/// nothing.</summary>
sealed class OwnMatchServers(ContentFolder content) : IMatchServerStarter, IDisposable
{
    readonly MatchHost _host = new(content);

    public Task<int?> Start(string level, GameModeOptions options, IReadOnlyList<HostedPlayer> players)
    {
        var listening = _host.Start(own => new MatchPlan
        {
            Level = level,
            Seed = (uint)Random.Shared.Next(1, int.MaxValue),
            AllowsCheats = true,
            Invitations = [.. players.Select((player, index) => Invite(own, player, PartyOf(index, options)))],
        });
        return MainThreadTasks.OnWorker(() => listening.Result);
    }

    public void Dispose() => _host.Dispose();

    static int PartyOf(int index, GameModeOptions options) =>
        options.PlayerMode == PlayerMode.Coop ? index / options.TeamSize + 1 : 0;

    /// <summary>Replaces the skin if the guest names one that does not exist.</summary>
    static Invitation Invite(MatchContent content, HostedPlayer player, int party)
    {
        var info = player.Info;
        info.Skin.MetaShader = 0;
        if (content.Skins.Body(info.Skin) == null)
            info.Skin = content.Skins.Find(content.Skins.Bodies.First().Name);
        return new Invitation(player.PlayerId, "", PlayerSetup.Guest(content, info), party);
    }
}
