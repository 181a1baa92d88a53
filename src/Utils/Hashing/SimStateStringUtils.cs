namespace Kestro.QuibGF.State.Utils;

/// <summary>The name hash by which timers, variables and view slots are found, at bake time and in play. It ignores the
/// case of A to Z.</summary>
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
