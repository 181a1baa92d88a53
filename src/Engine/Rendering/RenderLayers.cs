namespace Engine.Rendering;

/// <summary>Names for the 32 layers by which cameras choose what they see. A name gets its number when it is first asked for.</summary>
public static class RenderLayers
{
    /// <summary>What a camera sees unless it is told otherwise: all layers but the hidden ones.</summary>
    public const uint Visible = (1u << FirstHidden) - 1;

    const int FirstHidden = 24;

    static readonly string?[] Names = ["Default", .. new string?[31]];

    public static int Named(string name) => Find(name, 0, FirstHidden);

    /// <summary>A layer that only cameras see that name it: for what is filmed apart from the scene.</summary>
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

    /// <summary>For <see cref="Camera.Layers"/>.</summary>
    public static uint Mask(params IEnumerable<string> names) =>
        names.Aggregate(0u, (mask, name) => mask | 1u << Named(name));
}
