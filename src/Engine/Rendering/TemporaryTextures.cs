namespace Engine.Rendering;

/// <summary>Lends render textures for a short time. A returned texture is lent again, and still shows its last picture.
/// After a second without use its memory is freed.</summary>
public sealed class TemporaryTextures
{
    const float KeepSeconds = 1;

    readonly List<(RenderTexture texture, double since)> idle = [];
    readonly HashSet<RenderTexture> lent = [];
    double time;

    public RenderTexture Take(int width, int height, int depthBits = 0)
    {
        var index = idle.FindLastIndex(entry =>
            (entry.texture.Width, entry.texture.Height, entry.texture.DepthBits) == (width, height, depthBits)
        );
        var texture =
            index < 0 ? new RenderTexture("temporary", width, height) { DepthBits = depthBits } : idle[index].texture;
        if (index >= 0)
            idle.RemoveAt(index);
        lent.Add(texture);
        return texture;
    }

    public void Return(RenderTexture texture)
    {
        if (!lent.Remove(texture))
            throw new InvalidOperationException(
                $"The texture '{texture.Name}' was not taken from here, or is back already."
            );
        idle.Add((texture, time));
    }

    internal void Age(float delta)
    {
        for (time += delta; idle.Count > 0 && time - idle[0].since > KeepSeconds; idle.RemoveAt(0))
            idle[0].texture.Release();
    }
}
