/*
 * Starts a ClientEntryPoint in a scene of its own and steps it from Frame, the controls before the
 * scene. MatchChoice decides whether the match is local or on a server, and supplies launch
 * options, services and the Prepare callback through which the match becomes known here.
 */
using Engine.Entities;
using Engine.Hosting;
using Engine.Scenes;
using Pexa.Client;
using Pexa.Client.Bootstrap;
using Pexa.Client.Input;
using Pexa.Common.Match;
using Pexa.Local;

namespace Pexa.App;

/// <summary>Plays one match without a picture, and gives its result. A script may steer the hero.</summary>
sealed class MatchStage : IStage, IFrameStep
{
    readonly StageTools _tools;
    readonly PexaInputControls _controls;
    readonly SceneStage _scene;
    readonly MatchChoice _choice;

    public MatchStage(StageTools tools)
    {
        _tools = tools;
        _controls = new PexaInputControls(tools.Input) { AllowsFlying = tools.Options.Tester };
        _controls.Enable();
        _scene = new SceneStage(tools.Picture);
        _choice = new MatchChoice(tools);
        tools.Host.Add(this);

        var content = new MatchContent(tools.Content);
        CoreMatchScene.Build(_scene, _controls);
        // Next must run before Adjust: it raises the seed and may create the link, and Adjust puts
        // both into the services.
        ClientEntryPoint.LaunchOptions = _choice.Next(content);
        var services = LocalMatch.Services(content) with { Prepare = _choice.Prepare };
        _scene.Create("Client").Add<ClientEntryPoint>().SetDependency(_choice.Adjust(services));
    }

    /// <summary>
    /// The match exists only after Prepare has been called, so World can't be read earlier.
    /// </summary>
    public World World => _choice.Match!.World;
    public string? Failure => _choice.Match?.Failure;
    /// <summary>
    /// With clients hosted here, the result is held back until they are done too. Without a link,
    /// the end of this match is enough.
    /// </summary>
    public string? Result =>
        _choice is { Match.IsOver: true, Link: not { AreOthersDone: false } } ? _choice.Match.Result : null;

    public void AddFigures(Dictionary<string, object> figures) => _choice.Link?.AddFigures(_choice.Match!, figures);

    public void Frame(in FrameTime time)
    {
        _tools.Host.Run(_controls.asset, time);
        _tools.Host.Run(_scene, time);
    }

    public void Dispose()
    {
        // The scene goes first, since the client in it uses the network of the link that the
        // choice disposes.
        _scene.Clear();
        _choice.Dispose();
        _tools.Host.Remove(this);
        _controls.Dispose();
    }
}
