/*
 * Computes the value of an arithmetic text in one pass, by recursive descent and without building
 * a tree. Evaluate calls Sum, which calls Product, which calls Factor, so the deeper a method is,
 * the tighter its operators bind. Factor goes back to Sum for brackets, and through Call for the
 * arguments of functions. All of them advance the same index. Words that aren't functions are
 * looked up in Names, a chain of dictionaries in which inner values hide outer ones.
 */
using System.Globalization;
using Engine.Maths;

namespace Engine.Scenes.Authored;

/// <summary>The numbers that a formula can use by name: those of the piece, and the counters of the repeats around
/// it.</summary>
public sealed class Names(Names? outer = null)
{
    readonly Dictionary<string, float> values = [];

    public float this[string name]
    {
        set => values[name] = value;
    }

    public bool TryGet(string name, out float value) =>
        values.TryGetValue(name, out value) || outer != null && outer.TryGet(name, out value);

    /// <summary>
    /// A name that is set both here and further out appears twice.
    /// </summary>
    public IEnumerable<string> All => values.Keys.Concat(outer?.All ?? []);

    /// <summary>Returns the names within a repeat: i is its counter, j that of the repeat around it, and k that of the
    /// next.</summary>
    public Names Counting(int i)
    {
        var names = new Names(this) { ["i"] = i };
        // This asks the outer names, not the new ones, which already hold the new i. With counters
        // 1, 2 and 3 from the outermost repeat to the innermost, the innermost has i = 3, j = 2
        // and k = 1.
        if (TryGet("i", out var j))
            names["j"] = j;
        if (TryGet("j", out var k))
            names["k"] = k;
        return names;
    }
}

/// <summary>Evaluates arithmetic in authored files, such as <c>width / 2 + sin(i * 30)</c>. Angles are in degrees.
/// <c>rnd(a, b)</c> is a random number, but the same one each time that the file is read.</summary>
ref struct Formula
{
    readonly ReadOnlySpan<char> text;
    readonly Names names;
    /// <summary>
    /// Held by reference, so that each rnd moves the caller's generator on and the next formula
    /// continues from there.
    /// </summary>
    readonly ref XorShift random;
    int index;

    Formula(ReadOnlySpan<char> text, Names names, ref XorShift random)
    {
        this.text = text;
        this.names = names;
        this.random = ref random;
    }

    public static float Evaluate(ReadOnlySpan<char> text, Names names, ref XorShift random)
    {
        var formula = new Formula(text, names, ref random);
        var value = formula.Sum();
        // Sum stops at the first sign that it can't use. Anything left there, as the 3 in "2 3",
        // is an error.
        return formula.Peek() == '\0' ? value : throw formula.Error("an operator");
    }

    float Sum()
    {
        var value = Product();
        // Looping here, rather than recursing, makes equal operators group from the left: 10 - 4 -
        // 3 is 3, not 9.
        while (Peek() is '+' or '-')
            value = text[index++] == '+' ? value + Product() : value - Product();
        return value;
    }

    float Product()
    {
        var value = Factor();
        while (Peek() is '*' or '/' or '%')
        {
            var sign = text[index++];
            var right = Factor();
            // The remainder is rounded down, so it takes the sign of the right side: -1 % 3 is -1
            // - 3 * -1 = 2, where the % of C# gives -1. Dividing by zero throws nothing, but gives
            // infinity or NaN.
            value =
                sign == '*' ? value * right
                : sign == '/' ? value / right
                : value - right * MathF.Floor(value / right);
        }
        return value;
    }

    float Factor()
    {
        var next = Peek();
        if (next == '-')
        {
            index++;
            return -Factor();
        }
        if (next == '(')
        {
            index++;
            var value = Sum();
            Expect(')');
            return value;
        }
        var start = index;
        // Digits and letters are taken as one word, so "12px" fails as a whole instead of being
        // read as 12.
        while (index < text.Length && (char.IsLetterOrDigit(text[index]) || text[index] is '.' or '_'))
            index++;
        if (index == start)
            throw Error("a number");
        var word = text[start..index];
        if (!char.IsLetter(word[0]))
            return float.TryParse(word, CultureInfo.InvariantCulture, out var number)
                ? number
                : throw Error("a number");
        // A bracket after a word makes it a function, even if a value has the same name.
        if (Peek() == '(')
            return Call(word.ToString());
        return names.TryGet(word.ToString(), out var named)
            ? named
            : throw new FormatException(
                $"'{word}' has no value here.{Content.Nearest.Hint(word.ToString(), names.All)}"
            );
    }

    float Call(string name)
    {
        Expect('(');
        var a = Sum();
        var b = 0f;
        if (name is "min" or "max" or "rnd")
        {
            Expect(',');
            b = Sum();
        }
        Expect(')');
        // An unknown name is only noticed here, after one argument and the closing bracket were
        // read. Round takes halves to the even neighbour, so 2.5 becomes 2.
        return name switch
        {
            "sin" => MathF.Sin(a * Euler.ToRadians),
            "cos" => MathF.Cos(a * Euler.ToRadians),
            "abs" => MathF.Abs(a),
            "floor" => MathF.Floor(a),
            "round" => MathF.Round(a),
            "sqrt" => MathF.Sqrt(a),
            "min" => MathF.Min(a, b),
            "max" => MathF.Max(a, b),
            "rnd" => random.NextFloat(a, b),
            _ => throw new FormatException(
                $"There is no function '{name}'.{Content.Nearest.Hint(name, ["sin", "cos", "abs", "floor", "round", "sqrt", "min", "max", "rnd"])}"
            ),
        };
    }

    char Peek()
    {
        while (index < text.Length && text[index] == ' ')
            index++;
        return index < text.Length ? text[index] : '\0';
    }

    void Expect(char sign)
    {
        if (Peek() != sign)
            throw Error($"'{sign}'");
        index++;
    }

    readonly FormatException Error(string wanted) => new($"'{text}' needs {wanted} at its {index + 1}. letter.");
}
