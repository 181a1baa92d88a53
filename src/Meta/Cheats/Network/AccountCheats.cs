/*
 * Erases account data through requests to the server. Both commands keep their subscriptions and
 * drop them in Dispose, so an answer that arrives later has no effect here. Erasing the login ends
 * with the request, while cleaning the user goes on to delete local data and quit once the server
 * has answered.
 */
using Google.Protobuf.WellKnownTypes;
using Kestro.KeyChain;
using Kestro.Networking.Proto;
using Kestro.Offline.Queue;
using Pexa.Meta.Configs;
using Pexa.Meta.Network;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("User/EraseAuth")]
public sealed class EraseAuthCommand(IARPCExecutor executor) : ConsoleCommand
{
    [Variable("Auth type")]
    public AuthType authType = AuthType.Device;

    /// <summary>
    /// Holds one subscription at a time: a second run drops the one of the first.
    /// </summary>
    readonly SerialDisposable _request = new();

    public override void Execute() =>
        _request.Disposable = executor
            .Execute<Empty>(MSP.Request.CHEAT_ERASE_AUTH, new pexaDTO.CheatEraseAuth { AuthType = authType })
            .Subscribe();

    public override void Dispose() => _request.Dispose();
}

/// <summary>Deletes the player on the server, and then their data on this machine. If the server can't delete the
/// player, nothing is deleted here either.</summary>
[ExecutableCommand("User/CleanAllData", Description = "Erases the player, on the server and here, and quits.")]
public sealed class CleanUserCommand(
    IARPCExecutor executor,
    IOfflineRequestQueue offlineQueue,
    KeyChainBinding keyChain,
    PlayerPrefsBase prefs,
    PersistentDataCleaner? cleaner = null
) : ConsoleCommand
{
    readonly CompositeDisposable _requests = [];

    /// <summary>
    /// The local cleanup hangs on the server's answer, so a failed request never reaches it.
    /// </summary>
    public override void Execute() =>
        _requests.Add(
            executor.Execute<Empty>(MSP.Request.CHEAT_RESET_PLAYER, new Empty()).Subscribe(_ => CleanAndQuit())
        );

    public override void Dispose() => _requests.Dispose();

    /// <summary>
    /// Quitting comes last, so that the queue, keys, preferences and files are dealt with while the
    /// application still runs. The cleaner is optional and is skipped if it is null.
    /// </summary>
    void CleanAndQuit()
    {
        offlineQueue.Clear();
        keyChain.DeleteKeyChainData(hard: false);
        prefs.DeleteAll();
        cleaner?.CleanAfterAllDisposes(null);
        // Delete doesn't throw if the file is missing, so no check is needed for a machine without
        // an override.
        File.Delete(OverrideBalancerHelper.GetOverridePath());
        ApplicationUtils.QuitApplication();
    }
}
