using Engine.Entities;
using Engine.Injection;
using Engine.Netcode;
using Engine.Scenes;
using Engine.UI.Journeys;
using Pexa.Common.GameFlow;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.RPC;
using Pexa.Common.RPC.Cheats;
using Pexa.Meta.Installers;
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.App;

/// <summary>Prepares every match that has a HUD, and lets a journey cut it short.</summary>
sealed class PlayedMatches(StageTools tools) : IMatchSetup
{
    World? _world;

    /// <summary>Number of matches that have begun in this run.</summary>
    public int Count { get; private set; }

    public bool IsPlayed => _world is { IsDisposed: false };

    /// <summary>True while a round is played in which the player takes part.</summary>
    public bool IsInRound =>
        IsPlayed
        && !_world!.Query<PlayerTag, OwnedLocally>().IsEmpty
        && _world.HasSingleton<GameFlowData>()
        && _world.Singleton<GameFlowData>().CurrentState == GameFlowState.Play;

    public static void ChooseDevice(StageTools tools, Container services)
    {
        if (!tools.Options.Touch)
            return;
        var devices = services.Get<IInputDeviceDetector>();
        devices.OverridePlatform(mobile: true);
        devices.OverrideDeviceDebug(InputDeviceType.Touch);
        devices.DetectionState = false;
    }

    public void Prepare(World world)
    {
        _world = world;
        Count++;
        if (tools.IsLive)
            world.Create(new BackgroundLoading());
    }

    /// <summary>Runs a "match" line of a journey. Returns false until the round is played, because a win would be
    /// forgotten before. A server obeys only a tester.</summary>
    public bool Obey(JourneyLine line)
    {
        if (_world is not { IsDisposed: false } world)
            throw line.Error("No match is played.");
        if (!IsInRound)
            return false;
        using var own = world.Query<PlayerTag, OwnedLocally>().Copy();
        var player = own[0];
        switch (line[0])
        {
            case "win":
                // In a match of teams, the other winning teams would take minutes to follow, so they win too.
                var round = world.Singleton<GameFlowData>().RoundCtx;
                var others = round.TeamSize > 1 ? round.TeamsToPass - 1 : 0;
                world.CreateRpcCommandRequest(new SetPlayerStateRpcRequest { Player = player, First = others });
                break;
            case "bots-win":
                world.CreateRpcCommandRequest(
                    new SetPlayerStateRpcRequest { First = (int)line.Number(1), OnlyBots = true }
                );
                break;
            case "die":
                world.CreateRpcCommandRequest(new KillPlayerRpcRequest { PlayerId = world.Get<Identity>(player).ID });
                break;
            default:
                throw line.Error("The match knows win, bots-win COUNT and die.");
        }
        return true;
    }
}
