/*
 * Shows the tokens of the gaming service and of Firebase in the console. Without a ConsoleLog,
 * both commands do nothing.
 */
using Kestro.GamingService;
using Pexa.Meta.Platform.Accounts;

namespace Pexa.Meta.Cheats;

// Tokens are only shown in the console and not logged, because log files are uploaded.

[ExecutableCommand("User/PrintGamingServiceToken")]
public sealed class GSPrintTokenCommand(GamingService primary, ISecondaryGameService secondary, ConsoleLog? log = null)
    : PrintingCommand
{
    public override void Execute()
    {
        // The primary service takes precedence, and the secondary one is used only while the
        // primary is not authorized.
        var service = primary.isAuthorized() ? primary : secondary.GamingService;
        // If the log is null, the token is not even requested.
        log?.ShowOnly($"GamingService verificationToken: {service.getVerificationToken()}");
    }
}

[ExecutableCommand("Notifications/PrintFirebaseToken")]
public sealed class PrintFirebaseTokenCommand(IFirebaseTokenHolder? holder = null, ConsoleLog? log = null)
    : PrintingCommand
{
    public override void Execute() => log?.ShowOnly($"[FIREBASE] Received Registration Token: {holder?.Token.Value}");
}
