namespace Kestro.Bundles.FileCache.Utils;

/// <summary>Hash of a text that can be stored, because it doesn't change between runs.</summary>
public static class StableHash
{
    public static int Of(string text)
    {
        unchecked
        {
            var even = 5381;
            var odd = 5381;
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
