using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Engine.Content;

namespace Engine.UI.Journeys;

/// <summary>A line of a journey: a verb and its arguments. Quotes hold words together, and # starts a
/// comment.</summary>
public sealed partial class JourneyLine
{
    readonly string file;
    readonly int number;
    readonly string[] words;

    JourneyLine(string file, int number, string[] words)
    {
        this.file = file;
        this.number = number;
        this.words = words;
    }

    public string Verb => words[0];

    /// <summary>The number of arguments.</summary>
    public int Count => words.Length - 1;

    /// <summary>The argument at an index, without its quotes.</summary>
    public string this[int index] =>
        index < Count ? words[index + 1].Trim('"') : throw Error("Something is missing at its end.");

    public IEnumerable<string> Arguments => Enumerable.Range(0, Count).Select(index => this[index]);

    /// <summary>True if the line begins with a number. It then runs at that time, whatever the other lines wait
    /// for.</summary>
    public bool IsTimed => char.IsAsciiDigit(Verb[0]) || Verb[0] == '.';

    public static List<JourneyLine> Parse(string text, string file)
    {
        var lines = new List<JourneyLine>();
        foreach (var (index, line) in text.Split('\n').Index())
        {
            string[] words = [.. Word().Matches(line).Select(match => match.Value).TakeWhile(word => word[0] != '#')];
            if (words.Length > 0)
                lines.Add(new JourneyLine(file, index + 1, words));
        }
        return lines;
    }

    public bool IsQuoted(int index) => index < Count && words[index + 1][0] == '"';

    public double Number(int index) =>
        double.TryParse(this[index], NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
        && double.IsFinite(value)
            ? value
            : throw Error($"'{this[index]}' is no number.");

    /// <summary>The index of the argument after a keyword such as "in", or -1 where the line lacks the
    /// keyword.</summary>
    public int After(string keyword) => Array.IndexOf(words, keyword, 1);

    public ContentException Error(string problem) => new($"{file}({number}): {this}: {problem}");

    /// <summary>The line as a script of device input. Its errors still name the right line number.</summary>
    internal Input.InputScript AsInput(Func<Vector2, Vector2> toWindow)
    {
        var script = Input.InputScript.Parse($"{new string('\n', number - 1)}{(IsTimed ? "" : "0 ")}{this}", file);
        script.ToWindow = toWindow;
        return script;
    }

    public override string ToString() => string.Join(' ', words);

    [GeneratedRegex("\"[^\"]*\"|\\S+")]
    private static partial Regex Word();
}
