using Engine.Input;
using Raylib_cs;

namespace Engine.Desktop.Devices;

sealed class SystemClipboard : Clipboard
{
    public override string Text
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }
}
