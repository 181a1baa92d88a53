using Kestro.Offline.Queue;
using Quorl;

namespace Pexa.Meta.Network;

public sealed class PrefsStateIDPersistence(PlayerPrefsBase prefs) : IStateIDPersistence
{
    const string Key = "STATE_ID";

    public long CurrentID
    {
        get => prefs.GetLong(Key);
        set
        {
            if (value != CurrentID)
                prefs.SetLong(Key, value, saveNow: true);
        }
    }

    public void Clear() => prefs.DeleteKey(Key);
}
