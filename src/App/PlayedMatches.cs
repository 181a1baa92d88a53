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

/// <summary>What the program adds to every match that has a HUD, and how a journey cuts one short.</summary>
sealed class PlayedMatches(StageTools tools) : IMatchSetup
{
    World? _world;

    /// <summary>How many have begun in this run.</summary>
    public int Count { get; private set; }

    public bool IsPlayed => _world is { IsDisposed: false };

    /// <summary>The player has a place in a round, and its clock runs.</summary>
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

    /// <summary>The "match" lines of a journey, once the round runs: it would forget a win before. A server only obeys a tester.</summary>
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
                // Where teams play, the others would take minutes to follow.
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
