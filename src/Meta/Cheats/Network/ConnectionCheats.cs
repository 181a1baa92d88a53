using Kestro.Networking;
using Pexa.Meta.Configs;
using Pexa.Meta.Network;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("System/RestartConnection")]
public sealed class RestartConnectionCheat(IConnectionRestarter restarter) : ConsoleCommand
{
    [Variable("WithTimeout")]
    public bool WithTimeout;

    public override void Execute() => restarter.RestartConnection("Restart Connection Cheat", WithTimeout);
}

/// <summary>Enters or leaves the dark pocket, in which the game limits its requests as during a match. If it was
/// entered, it lasts beyond the scene, and can then only be left by restarting the game.</summary>
[ExecutableCommand("System/Network/DarkPocket")]
public sealed class DarkPocketCheat(DarkPocket darkPocket) : ConsoleCommand
{
    [Variable("Enter")]
    public bool _enter;

    readonly DarkPocketSingleEnter _layer = new(darkPocket, "Cheat");

    public override void Execute()
    {
        if (_enter)
            _layer.Enter();
        else
            _layer.Exit();
    }
}

[ExecutableCommand("System/Network/OverrideBalancer (debug build only)")]
public sealed class OverrideBalancerCheat(IGameRestarter restarter, DebugServerSettingsProvider? provider = null)
    : ConsoleCommand
{
    const string Default = "Default";

    [Variable("Balancer", Dropdown = nameof(GetBalancerOptions), SkipLoadVariableCallback = true)]
    public string Balancer = provider?.Settings.Balancer ?? "";

    public string[] GetBalancerOptions() => [Default, .. provider?.Settings.Servers.Keys.ToArray() ?? []];

    public override void Execute()
    {
        if (Balancer != Default)
        {
            provider?.OverrideBalancer(Balancer);
            return;
        }
        File.Delete(OverrideBalancerHelper.GetOverridePath());
        restarter.Restart("To default balancer");
    }
}

[ExecutableCommand("Engine Hosting/Change environment", Description = "This entry does nothing.")]
public sealed class ChangeHostingEnvironment : ConsoleCommand;
