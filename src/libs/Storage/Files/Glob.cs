namespace Kestro.Libs.IO;

/// <summary>Matches names with wildcards, ignoring case: ? stands for one character, * for any number of
/// characters.</summary>
public static class Glob
{
    public static bool Match(string value, string pattern)
    {
        var p = 0;
        var v = 0;
        var restartPattern = 0;
        var restartValue = 0;
        while (p < pattern.Length || v < value.Length)
        {
            if (p < pattern.Length && pattern[p] == '*')
            {
                restartPattern = p;
                restartValue = v + 1;
                p++;
            }
            else if (
                p < pattern.Length
                && v < value.Length
                && (pattern[p] == '?' || char.ToLower(value[v]) == char.ToLower(pattern[p]))
            )
            {
                p++;
                v++;
            }
            else if (restartValue > 0 && restartValue <= value.Length)
            {
                p = restartPattern;
                v = restartValue;
            }
            else
                return false;
        }
        return true;
    }

    public static bool MatchAny(string value, params IEnumerable<string> patterns) =>
        patterns.Any(pattern => Match(value, pattern));

    /// <summary>Returns whether a character is illegal in file names on some system.</summary>
    public static bool IsIllegalChar(char sign) => sign is '"' or '/' or ':' or '<' or '>' or '\\' or '|';

    public static bool IsGlob(string pattern) => IsGlob(pattern, out _);

    /// <summary>Returns whether a pattern is valid; otherwise <paramref name="position"/> is the index of the first
    /// illegal character.</summary>
    public static bool IsGlob(string pattern, out int position) =>
        (position = pattern.AsSpan().IndexOfAny("\"/:<>\\|")) < 0;
}
