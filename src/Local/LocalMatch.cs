using Engine.Entities;
using Engine.Scenes;
using Pexa.Client.Bootstrap;
using Pexa.Client.Flow;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;

namespace Pexa.Local;

/// <summary>A match on this machine alone, for tests and measurements: whoever runs frames steps its world. The game
/// starts its matches through <see cref="ClientEntryPoint"/>.</summary>
/// <param name="level">A level of the table, or a map; empty for any level.</param>
/// <param name="seed">Everything that chance decides follows from it.</param>
/// <param name="isShown">With the systems that make pictures and sound. Whoever shows the match then says when the
/// battle has been opened, in <see cref="PrepareBattleData"/>.</param>
/// <param name="scene">The cameras and controls of the match; without it nobody steers.</param>
public sealed class LocalMatch(
    MatchContent content,
    string level,
    uint seed,
    bool isShown = false,
    PlayerInfo player = default,
    SceneStage? scene = null
) : ClientMatch(Start(Services(content) with { Seed = seed, IsShown = isShown }, level, player, scene)), IDisposable
{
    /// <summary>What a client needs to play matches with a server and without.</summary>
    public static ClientServices Services(MatchContent content) => new(content, typeof(LocalMatch).Assembly);

    public void Dispose() => World.Dispose();

    static World Start(ClientServices services, string level, in PlayerInfo player, SceneStage? scene)
    {
        if (level.Length > 0)
            services.Content.Levels.Table.Find(new LevelName { Value = level });

        var world = ClientWorlds.CreateLocalWorld(services, scene, default);
        ClientWorlds.StartSingleBattle(world, level, PlayerSetup.Guest(services.Content, player));
        return world;
    }
}
