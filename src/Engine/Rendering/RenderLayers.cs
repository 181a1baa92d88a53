namespace Engine.Rendering;

/// <summary>Names for the 32 layers by which cameras choose what they see. A name gets its number when it is first asked for.</summary>
public static class RenderLayers
{
    static readonly List<string> Names = ["Default"];

    public static int Named(string name)
    {
        lock (Names)
        {
            if (Names.IndexOf(name) is >= 0 and var known)
                return known;
            if (Names.Count == 32)
                throw new InvalidOperationException(
                    $"There is no room for the layer '{name}' beside {string.Join(", ", Names)}."
                );
            Names.Add(name);
            return Names.Count - 1;
        }
    }

    /// <summary>For <see cref="Camera.Layers"/>.</summary>
    public static uint Mask(params IEnumerable<string> names) =>
        names.Aggregate(0u, (mask, name) => mask | 1u << Named(name));
}
