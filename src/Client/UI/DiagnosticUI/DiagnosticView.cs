/*
 * Shows the session's details once, as soon as ServerData is there. DiagnosticViewSystem packs the
 * server's hash, session and player id into a DiagnosticViewModel, and DiagnosticView splits it
 * between the hash label and a text with one row per value.
 */
using System.Text;
using Engine.UI;
using Pexa.Common.RPC;

namespace Pexa.Client.UI.DiagnosticUI;

public readonly record struct DiagnosticViewModel(string ServerGitHash, SessionInfo SessionInfo, long PlayerId);

/// <summary>Shows testers which server they play on.</summary>
public sealed class DiagnosticView : SceneBehaviour
{
    public GitHashLabel GitHash { get; set; } = null!;
    public Label SessionInfo { get; set; } = null!;

    public void UpdateView(in DiagnosticViewModel viewModel)
    {
        GitHash.ServerGitHash = viewModel.ServerGitHash;

        var session = viewModel.SessionInfo;
        var text = new StringBuilder();
        // An id of 0 turns into an empty value, which Append skips, so the row is left out instead
        // of showing 0.
        Append("playerId", viewModel.PlayerId == 0 ? "" : $"{viewModel.PlayerId}");
        Append("env", session.EnvName.Text);
        Append("queue", session.QueueName.Text);
        Append("pool", session.PoolName.Text);
        Append("ip", session.ServerIp.Text);
        Append("matchId", session.BattleId.Text);
        Append("allocationId", session.AllocationId.Text);
        Append("log", session.LogFile.Text);
        // If no value was filled, the label keeps the text that it had.
        if (text.Length > 0)
            SessionInfo.Text = text.ToString();

        void Append(string header, string value)
        {
            if (value.Length > 0)
                text.Append($"{header}: <color=#ffffff>{value}</color>\n");
        }
    }
}

/// <summary>Fills the diagnostic view once the server has sent its data.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<PresentationGroup>]
public sealed class DiagnosticViewSystem : HudFeed<DiagnosticView>
{
    protected override void OnConnected() => Require<ServerData>();

    protected override void OnUpdate()
    {
        // Turned off before the work, so the view is filled a single time. Later changes to
        // ServerData aren't shown unless the system is enabled again.
        Enabled = false;
        var server = World.Singleton<ServerData>();
        Receiver.UpdateView(new DiagnosticViewModel(server.ServerGitHash.Text, server.SessionInfo, server.PlayerId));
    }
}
