using Pexa.Meta.Models.Users;

namespace Pexa.Meta.Operations;

/// <summary>Checks that a name is written in a single alphabet. Each alphabet is given as a list of ranges, with the
/// first and the last UTF-16 code unit of each.</summary>
public sealed class UsernameChecker(UsernameRestrictions restrictions)
{
    /// <summary>Whether all letters belong to the same alphabet, which is the first one that contains the first
    /// letter.</summary>
    public bool IsSameUnicodeRange(string name)
    {
        var letters = name.Where(symbol => !restrictions.IgnoredSymbols.Contains(symbol)).ToList();
        if (letters.Count == 0)
            return true;
        var chosen = restrictions.Ranges.FirstOrDefault(alphabet => Contains(alphabet, letters[0]));
        return chosen != null && letters.All(letter => Contains(chosen, letter));
    }

    static bool Contains(int[] alphabet, char letter) =>
        alphabet.Chunk(2).Any(range => range[0] <= letter && letter <= range[1]);
}
