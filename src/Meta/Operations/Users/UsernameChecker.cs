using Pexa.Meta.Models.Users;

namespace Pexa.Meta.Operations;

/// <summary>Keeps a name within one alphabet. An alphabet is a list of numbers: first and last UTF-16 unit of each of
/// its ranges.</summary>
public sealed class UsernameChecker(UsernameRestrictions restrictions)
{
    /// <summary>The first letter chooses the alphabet: the first one that has it.</summary>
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
