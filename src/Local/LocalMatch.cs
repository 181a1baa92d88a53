using Engine.Entities;
using Engine.Scenes;
using Pexa.Client.Bootstrap;
using Pexa.Client.Flow;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;

namespace Pexa.Local;

/// <summary>Match without a server, for tests and measurements. The caller must step its world. The game itself starts
/// matches through <see cref="ClientEntryPoint"/>.</summary>
/// <param name="level">Name of a level in the level table, or of a map; empty for any level.</param>
/// <param name="seed">Random seed; the same seed gives the same match.</param>
/// <param name="isShown">Whether the match is drawn and heard. The caller must then report in
/// <see cref="PrepareBattleData"/> that the opening of the battle is over.</param>
/// <param name="scene">Scene with the cameras and controls of the match; without one there is no player input.</param>
public sealed class LocalMatch(
    MatchContent content,
    string level,
    uint seed,
    bool isShown = false,
    PlayerInfo player = default,
    SceneStage? scene = null
) : ClientMatch(Start(Services(content) with { Seed = seed, IsShown = isShown }, level, player, scene)), IDisposable
{
    /// <summary>Returns the services that a client needs for matches with or without a server.</summary>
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
