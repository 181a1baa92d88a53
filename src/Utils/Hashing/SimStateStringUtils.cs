namespace Kestro.QuibGF.State.Utils;

/// <summary>Hashes the names of timers, variables and view slots, both when content is loaded and in play. A to Z count
/// as a to z.</summary>
public static class SimStateStringUtils
{
    public static uint ComputeHash(string? text)
    {
        if (text == null)
            return 0;
        var hash = new MurMurHash3(MurMurHash3.SEED);
        hash.AddString(text);
        return hash.GetHash();
    }

    public static uint ComputeHash(string?[]? texts)
    {
        if (texts == null)
            return 0;
        var hash = new MurMurHash3(MurMurHash3.SEED);
        foreach (var text in texts)
            hash.AddString(text);
        return hash.GetHash();
    }
}
