/*
 * Has the user's data collected and sent, labelled "test_" plus the typed prefix.
 */
using Pexa.Platform;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("User/SendLogs")]
public sealed class SendLogsCheat(IUserDataSender sender) : ConsoleCommand
{
    [Variable("Prefix")]
    public string Prefix = "";

    public override void Execute() => sender.CollectAndSendUserData($"test_{Prefix}");
}
