/*
 * Sends local settings that differ from the server's copy, one request at a time. SaveAndSyncData
 * saves locally first, then sends, waits for the network, or leaves a note for the request under
 * way. OnAnswer merges what was accepted, schedules a retry after a timeout or cancellation, and
 * starts another round if settings changed meanwhile. The state numbers decide which copy counts
 * as newer in UpdateData.
 */
using Engine.Hosting;
using Kestro.Networking;
using Kestro.Routines;
using quibDTO;

namespace Pexa.Platform;

public abstract partial class UserServerSettings<T>
{
    public void SaveAndSyncData()
    {
        Log.Info("[VariableStorage] SaveAndSyncData start");
        SaveData();
        // This call replaces a waiting retry, which would otherwise start a further round later.
        Routiner.Stop(_retry);
        if (_serverSettings == null)
            return;
        if (_isSending)
        {
            _changedMeanwhile = true;
            return;
        }
        if (!GetConnectionState().IsNetworkEstablished())
        {
            Log.Info("[VariableStorage] WAIT NETWORK");
            // Removing the handler first keeps a single subscription, however often this is called
            // offline.
            GetConnectionState().OnNetworkEstablished -= OnNetworkEstablished;
            GetConnectionState().OnNetworkEstablished += OnNetworkEstablished;
            return;
        }
        Send();
    }

    void OnNetworkEstablished()
    {
        Log.Info("[VariableStorage] OnNetworkEstablished");
        GetConnectionState().OnNetworkEstablished -= OnNetworkEstablished;
        SaveAndSyncData();
    }

    void Send()
    {
        var diff = DiffFromLocal();
        if (diff.Count == 0)
        {
            Log.Info("[VariableStorage] DIFF EMPTY");
            // With nothing to send, the numbers are levelled, or UpdateData could still take the
            // local copy for the newer one.
            _localStateId = _serverStateId;
            return;
        }
        var request = new SetSettingsRequest { StateId = _serverStateId + 1, DeviceModelName = Device.Model };
        foreach (var (key, text) in diff)
            (IsUserSettings(key) ? request.UserSettings : request.DeviceSettings)[key] = text;
        // Noted before any answer comes: if the server is at 7 and request 8 gets lost,
        // IncrementState moves on to 9.
        _sentStateId = request.StateId;
        _isSending = true;
        _changedMeanwhile = false;
        GetSender().send(requestType, request, answer => OnAnswer(answer, request.StateId, diff));
        Log.Info("[VariableStorage] SaveAndSyncData send");
    }

    void OnAnswer(NetworkEvent answer, long stateId, Dictionary<string, string> diff)
    {
        _isSending = false;
        if (answer.success)
        {
            OnAccepted(stateId, diff);
            return;
        }
        if (answer.HandleErrors(Kestro.Networking.Proto.RequestErrorCode.InvalidRequest))
            Log.Warning($"InvalidRequest error: {answer.message}");
        else if (answer.HandleErrors(RequestErrorCode.InvalidSettings))
            Log.Warning($"InvalidSettings error: {answer.message}");
        else if (answer.HandleErrors(ClientRequestError.ClientTimeout, ClientRequestError.ClientCanceled))
        {
            Routiner.Stop(_retry);
            // The retry computes a fresh difference, so changes made meanwhile are included and
            // the flag needn't be checked here.
            _retry = Routiner.GoDelayed(SaveAndSyncData, delay);
            return;
        }
        if (_changedMeanwhile)
            SaveAndSyncData();
    }

    /// <summary>Handles an accepted request. If settings have changed since it was sent, the local copy is newer than
    /// the server's and is sent again.</summary>
    void OnAccepted(long stateId, Dictionary<string, string> diff)
    {
        _serverStateId = stateId;
        foreach (var (key, text) in diff)
            _serverSettings![key] = text;
        var isNewer = DiffFromLocal().Count > 0;
        // If a setting changed again while request 8 was under way, it still differs after the
        // merge, so the local copy becomes 9.
        _localStateId = isNewer ? stateId + 1 : stateId;
        OnSetSettingsRequestSuccess();
        Log.Info("[VariableStorage] SaveAndSyncData success");
        // OnSetSettingsRequestSuccess can be overridden and may already have started a request.
        if (isNewer && !_isSending)
            SaveAndSyncData();
    }
}
