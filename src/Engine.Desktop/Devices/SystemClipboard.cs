/*
 * Passes clipboard text straight to and from SDL, keeping no copy.
 */
using Engine.Input;
using static SDL.SDL3;

namespace Engine.Desktop.Devices;

sealed class SystemClipboard : Clipboard
{
    public override string Text
    {
        // A null from SDL reads as empty text.
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }
}
