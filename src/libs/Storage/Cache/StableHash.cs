namespace Kestro.Bundles.FileCache.Utils;

/// <summary>A hash of a text that may be written down: it is the same on every run.</summary>
public static class StableHash
{
    public static int Of(string text)
    {
        unchecked
        {
            var (even, odd) = (5381, 5381);
            var end = text.IndexOf('\0') is >= 0 and var zero ? zero : text.Length;
            for (var i = 0; i < end; i += 2)
            {
                even = even * 33 ^ text[i];
                if (i + 1 < end)
                    odd = odd * 33 ^ text[i + 1];
            }
            return even + odd * 1566083941;
        }
    }
}
