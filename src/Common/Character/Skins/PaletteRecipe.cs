using Engine.Rendering;

namespace Pexa.Common.Character.Skins;

/// <summary>The colours that skins can use, from content/palette.json. Profiles store their indices, so new colours
/// must be added at the end.</summary>
public sealed class PaletteRecipe
{
    /// <summary>Colours such as <c>#ff4b3a</c> by name.</summary>
    public Dictionary<string, string> Colors = [];

    /// <summary>Returns the index of a colour, from 1; 0 if the name is empty.</summary>
    public ushort IndexOf(string name)
    {
        if (name.Length == 0)
            return 0;
        var index = Colors.Keys.TakeWhile(other => other != name).Count();
        return index < Colors.Count
            ? (ushort)(index + 1)
            : throw new ContentException($"The palette has no colour '{name}'.{Nearest.Hint(name, Colors.Keys)}");
    }

    public Palette.Palette Bake() =>
        new PaletteSo { Colors = [.. Colors.Values.Select(color => (Vector4)Color.Hex(color))] }.Bake();
}
