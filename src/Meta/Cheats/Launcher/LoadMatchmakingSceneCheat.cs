/*
 * Loads the debug matchmaking scene with default data, through the loader typed for that scene.
 */
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("System/LoadMatchmakingScene", Description = "Starts matches without the lobby.")]
public sealed class LoadMatchmakingSceneCheat(ISceneLoader<DebugMatchmakingSceneLoader.Data> loader) : ConsoleCommand
{
    public override void Execute() => loader.Load(new());
}
