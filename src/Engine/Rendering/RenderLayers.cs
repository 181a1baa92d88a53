namespace Engine.Rendering;

/// <summary>The 32 layers that cameras choose from, by name. A name gets its number when it is first used.</summary>
public static class RenderLayers
{
    /// <summary>The layers that a camera sees by default: all except the hidden ones.</summary>
    public const uint Visible = (1u << FirstHidden) - 1;

    const int FirstHidden = 24;

    static readonly string?[] Names = ["Default", .. new string?[31]];

    public static int Named(string name) => Find(name, 0, FirstHidden);

    /// <summary>A layer that only cameras with this name in their mask see, for objects that are filmed apart from the
    /// scene.</summary>
    public static int Hidden(string name) => Find(name, FirstHidden, Names.Length);

    static int Find(string name, int from, int to)
    {
        lock (Names)
        {
            if (Array.IndexOf(Names, name) is >= 0 and var known)
                return known;
            var free = Array.IndexOf(Names, null, from, to - from);
            if (free < 0)
                throw new InvalidOperationException(
                    $"There is no room for the layer '{name}' beside {string.Join(", ", Names[from..to])}."
                );
            Names[free] = name;
            return free;
        }
    }

    /// <summary>Combines layers into a mask for <see cref="Camera.Layers"/>.</summary>
    public static uint Mask(params IEnumerable<string> names) =>
        names.Aggregate(0u, (mask, name) => mask | 1u << Named(name));
}
