using Engine.Hosting;

namespace Kestro.Libs.Platform;

/// <summary>Receives messages from the native code of a phone. Each message has a tag, for which one listener is
/// registered.</summary>
public sealed class iOSBridge
{
    readonly Dictionary<string, Action<string>> callbacks = [];

    /// <summary>Registers a listener. Throws if the tag is already used.</summary>
    public void addCallback(string tag, Action<string> callback) => callbacks.Add(tag, callback);

    public void removeCallback(string tag) => callbacks.Remove(tag);

    public void call(string tag) => Pass(tag, "");

    /// <param name="tagAndString">Message such as "onJsonFinish(text)". The text may contain brackets.</param>
    public void callString(string tagAndString)
    {
        var start = tagAndString.IndexOf('(');
        var end = tagAndString.LastIndexOf(')');
        if (start >= 0 && end > start)
            Pass(tagAndString[..start], tagAndString[(start + 1)..end]);
        else
            Log.Error($"iOSBridge error: cant find passed string in tag: {tagAndString}");
    }

    void Pass(string tag, string text)
    {
        if (callbacks.TryGetValue(tag, out var callback))
            callback(text);
        else
            Log.Error($"iOSBridge error: cant find tag: {tag}");
    }
}
