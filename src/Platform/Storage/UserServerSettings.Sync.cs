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
        Routiner.Stop(_retry);
        if (_serverSettings == null)
            return;
        if (_underWay)
        {
            _changedMeanwhile = true;
            return;
        }
        if (!GetConnectionState().IsNetworkEstablished())
        {
            Log.Info("[VariableStorage] WAIT NETWORK");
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
            _localStateId = _serverStateId;
            return;
        }
        var request = new SetSettingsRequest { StateId = _serverStateId + 1, DeviceModelName = Device.Model };
        foreach (var (key, text) in diff)
            (IsUserSettings(key) ? request.UserSettings : request.DeviceSettings)[key] = text;
        _underWay = true;
        _changedMeanwhile = false;
        GetSender().send(requestType, request, answer => Answered(answer, request.StateId, diff));
        Log.Info("[VariableStorage] SaveAndSyncData send");
    }

    void Answered(NetworkEvent answer, long stateId, Dictionary<string, string> diff)
    {
        _underWay = false;
        if (answer.success)
        {
            Accepted(stateId, diff);
            return;
        }
        if (answer.HandleErrors(Kestro.Networking.Proto.RequestErrorCode.InvalidRequest))
            Log.Warning($"InvalidRequest error: {answer.message}");
        else if (answer.HandleErrors(RequestErrorCode.InvalidSettings))
            Log.Warning($"InvalidSettings error: {answer.message}");
        else if (answer.HandleErrors(ClientRequestError.ClientTimeout, ClientRequestError.ClientCanceled))
        {
            Routiner.Stop(_retry);
            _retry = Routiner.GoDelayed(SaveAndSyncData, delay);
            return;
        }
        if (_changedMeanwhile)
            SaveAndSyncData();
    }

    /// <summary>What has changed since it was sent is newer than what the server now has: the local copy stays one
    /// ahead.</summary>
    void Accepted(long stateId, Dictionary<string, string> diff)
    {
        _serverStateId = stateId;
        foreach (var (key, text) in diff)
            _serverSettings![key] = text;
        var isNewer = DiffFromLocal().Count > 0;
        _localStateId = isNewer ? stateId + 1 : stateId;
        OnSetSettingsRequestSuccess();
        Log.Info("[VariableStorage] SaveAndSyncData success");
        if (isNewer && !_underWay)
            SaveAndSyncData();
    }
}
