using Engine.Entities;
using Pexa.Client.Bootstrap;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Hosted;
using Pexa.Meta.Installers;

namespace Pexa.App;

/// <summary>Sets up the matches that the command line asks for: alone in a level, or on a server.</summary>
sealed class MatchChoice(StageTools tools) : IMatchSetup, IDisposable
{
    uint _seed = tools.Options.Seed - 1;

    /// <summary>The newest match, once it has begun.</summary>
    public ClientMatch? Match { get; private set; }
    public MatchLink? Link { get; private set; }

    /// <summary>Returns the options of the next match, which has another seed. Throws if the level or the hero does not
    /// exist.</summary>
    public ClientGameLaunchOptions Next(MatchContent content)
    {
        _seed++;
        var level = tools.Options.Level ?? "";
        var hasTeams = level.Length > 0 && content.Levels.Table.Find(new LevelName { Value = level }).TeamSize > 1;

        // Only a server puts players into teams.
        if (tools.Options.IsNetworked || hasTeams)
        {
            Link = new MatchLink(tools, content);
            return Link.LaunchOptions;
        }

        var player = new PlayerInfo { Skin = content.Skins.Find(tools.Options.Hero) };
        return new ClientGameLaunchOptions
        {
            SinglePlayer = true,
            Level = level,
            PlayerInfo = PlayerSetup.Guest(content, player),
        };
    }

    public ClientServices Adjust(ClientServices services) =>
        services with
        {
            Seed = _seed,
            Network = Link?.Network ?? services.Network,
        };

    public void Prepare(World world)
    {
        // With a HUD, some more frames pass before the match. Its input must come in the same ticks all the same.
        if (Match == null && !tools.IsLive)
            tools.Journey?.Start = tools.Host.Time.UnscaledElapsed;
        Match = new ClientMatch(world);
        if (Link != null && tools.Options is { IsUnattended: true, Input: null })
            world.AddSystem<WanderSystem>();
    }

    public void Dispose() => Link?.Dispose();
}
