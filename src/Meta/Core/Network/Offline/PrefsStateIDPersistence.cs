using Kestro.Offline.Queue;
using Quorl;

namespace Pexa.Meta.Network;

public sealed class PrefsStateIDPersistence(PlayerPrefsBase prefs) : IStateIDPersistence
{
    const string Key = "STATE_ID";

    long? _current;

    public long CurrentID
    {
        get => _current ??= prefs.GetLong(Key);
        set
        {
            if (value == _current && prefs.HasKey(Key))
                return;
            _current = value;
            prefs.SetLong(Key, value, saveNow: true);
        }
    }

    /// <summary>Forgets the id on the disk. This session goes on counting from it, because the server would take the
    /// number 1 for a request that it has already replayed.</summary>
    public void Clear() => prefs.DeleteKey(Key);
}
