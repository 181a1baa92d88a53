/*
 * Hands a text, or the path of an image together with a text, to the clipboard or, in the dummy,
 * only to the log. Neither implementation keeps state of its own or returns a result to the
 * caller.
 */
using Engine.Input;

namespace Pexa.Meta.Platform.Sharing;

public interface IShare
{
    void ShareText(string text);
    void ShareImage(string path, string text);
}

/// <summary>Shares through the clipboard, since this is a desktop.</summary>
public sealed class NativeShareAdapter(InputDevices devices) : IShare
{
    public void ShareText(string text) => devices.Clipboard.Share(text);

    public void ShareImage(string path, string text) => devices.Clipboard.Share(text, path);
}

public sealed class DummyShare : IShare
{
    public void ShareText(string text) => Log.Info($"Dummy share: {text}");

    public void ShareImage(string path, string text) => Log.Info($"Dummy share image - {path}, text - {text}");
}
