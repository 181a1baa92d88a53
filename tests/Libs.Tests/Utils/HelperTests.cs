/*
 * Checks parsing, text, logging, collection, container, enum and maths helpers. Theories carry
 * their cases as attributes, while tests that cover several helpers use All, which runs a small
 * table through one lambda. In those tables null often stands for a failed parse. Helpers that
 * report bad input through the log are checked through the sandbox, whose log is compared along
 * with the returned value.
 */
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using Engine.Hosting;
using Kestro.Maths;
using Kestro.Utils;
using Newtonsoft.Json;

namespace Kestro.Tests;

/// <summary>Tests the small helpers, mostly by tables of inputs and expected results.</summary>
public sealed class HelperTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    /// <summary>
    /// Stops at the first case that fails. The input stands on both sides of the comparison, so
    /// only the result can differ.
    /// </summary>
    static void All<TIn, TOut>(Func<TIn, TOut> helper, params (TIn In, TOut Out)[] cases)
    {
        foreach (var (given, expected) in cases)
            Assert.Equal((given, expected), (given, helper(given))); // so that a failure names its input
    }

    /// <summary>
    /// The comma is neither a decimal point nor a thousands separator, so "1,5" fails instead of
    /// becoming 15. Outer spaces and exponents are accepted.
    /// </summary>
    [Theory]
    [InlineData("1.5", 1.5f)]
    [InlineData("1,5", null)]
    [InlineData(" -2e3 ", -2000f)]
    [InlineData("", null)]
    public void Floats_are_parsed_with_a_point(string text, float? expected) =>
        Assert.Equal(expected, text.TryParseFloat(out var number) ? number : null);

    /// <summary>
    /// Case does not matter, but words other than true and false are refused, so "yes" fails.
    /// </summary>
    [Theory]
    [InlineData("t", true)]
    [InlineData("1", true)]
    [InlineData("F", false)]
    [InlineData("0", false)]
    [InlineData("TRUE", true)]
    [InlineData("false", false)]
    [InlineData("yes", null)]
    public void Booleans_have_short_forms(string text, bool? expected) =>
        Assert.Equal(expected, text.BoolTryParseExtended(out var value) ? value : null);

    /// <summary>
    /// The argument is the fallback for empty or unknown text. Names match in any case, and "2" is
    /// the number of Tuesday.
    /// </summary>
    [Theory]
    [InlineData("monday", DayOfWeek.Monday)]
    [InlineData("2", DayOfWeek.Tuesday)]
    [InlineData("x", DayOfWeek.Friday)]
    [InlineData("", DayOfWeek.Friday)]
    public void Enums_are_parsed_by_name_or_number(string text, DayOfWeek expected) =>
        Assert.Equal(expected, text.ParseEnum(DayOfWeek.Friday));

    /// <summary>
    /// "QQ" is completed to "QQ==", the single byte 41. "QU\nFB" is read as "QUFB", which makes
    /// three bytes.
    /// </summary>
    [Theory]
    [InlineData("QQ", "41")]
    [InlineData("QU\nFB", "414141")]
    public void Base64_may_lack_padding_and_hold_line_breaks(string text, string hex) =>
        Assert.Equal(hex, Convert.ToHexString(text.FromBase64()!));

    [Fact]
    public void Bad_base64_is_logged()
    {
        // Five characters are one more than a multiple of four, which no padding can complete. The
        // log shows the text after padding, and the caller gets null.
        Assert.Null("QUFBQ".FromBase64());
        Assert.Equal("Cannot convert from base64: QUFBQ===", _box.Logged(LogLevel.Error).Single());
    }

    /// <summary>
    /// "abc" has one full pair, AB; the lone c is ignored, not treated as an error.
    /// </summary>
    [Theory]
    [InlineData("0aFF", "0AFF")]
    [InlineData("abc", "AB")]
    public void Hex_drops_a_last_half_byte(string text, string hex) =>
        Assert.Equal(hex, Convert.ToHexString(text.FromHex()));

    [Theory]
    [InlineData("abcdefg", "abc|def|g")]
    [InlineData("abcdef", "abc|def")]
    [InlineData("", "")]
    public void Texts_are_sliced(string text, string slices) => Assert.Equal(slices, string.Join('|', text.Slice(3)));

    /// <summary>
    /// Two separators in a row give two entries with no empty text between them.
    /// </summary>
    [Fact]
    public void Splitting_keeps_the_separators() =>
        Assert.Equal(["a", ",", "b", ",", ",", "c"], "a,b,,c".SplitAndKeep(','));

    [Theory]
    [InlineData("abcdef", "abc")]
    [InlineData("ab", "ab")]
    public void Texts_are_truncated(string text, string expected) => Assert.Equal(expected, text.Truncate(3));

    /// <summary>
    /// Slashed dates are read month first, so 3/5 is the fifth of March. Unreadable text gives
    /// DateTime.MinValue.
    /// </summary>
    [Theory]
    [InlineData("3/5/2024 7:08 PM", "2024-03-05T19:08:00")]
    [InlineData("2024-03-05", "2024-03-05T00:00:00")]
    [InlineData("x", "0001-01-01T00:00:00")]
    public void Dates_are_parsed(string text, string expected) =>
        Assert.Equal(expected, text.TryParseDateTime().ToString("s"));

    [Fact]
    public void Texts()
    {
        All<string, double>(text => text.ParseDouble(), (" -2.5e1 ", -25), ("7", 7));
        All<string?, double?>(
            text => text.TryParseDouble(out var number) ? number : null,
            ("1.5e1", 15),
            ("1,5", null),
            (null, null)
        );
        All<string, int?>(text => text.TryParseInt(out var number) ? number : null, ("+12 ", 12), ("12.0", null));
        // An address without a port is no end point and gives null.
        All<string, string?>(text => text.ToIPEndPoint()?.ToString(), ("::", null), ("10.0.0.1:80", "10.0.0.1:80"));
        All<string?, string>(text => text.PascalCaseToCamelCase(), ("PascalCase", "pascalCase"), (null, ""));
        All<string?[], string>(texts => texts.ToStringArray(), ([], "[]"), (["x", null, "y"], "[x, , y]"));
        All<string, bool>(text => text.EqualsAny("One", "Two"), ("two", true), ("three", false));
        // new string makes a separate object, while the literal is interned. Same passes only if
        // the helper returns the pooled one.
        Assert.Same("intern", StringUtils.GetStringOrInternString(new string("intern"), internString: true));

        var lines = new StringBuilder();
        lines.AppendLineFormat("{1}-{0}", 1, 2);
        lines.AppendKeyValue("key", null);
        Assert.Equal("2-1\nkey : \n", lines.ToString().ReplaceLineEndings("\n"));
    }

    [Fact]
    public void A_dictionary_is_printed_a_pair_a_line() =>
        Assert.Equal(
            "1 : a,\n2 : b",
            new Dictionary<int, string> { [1] = "a", [2] = "b" }
                .AsString()
                .ReplaceLineEndings("\n")
        );

    /// <summary>
    /// The default passed in is true, so a false result can only come from the value itself.
    /// </summary>
    [Theory]
    [InlineData("False", false)]
    [InlineData("0", false)]
    [InlineData("TRUE", true)]
    [InlineData("yes", true)]
    [InlineData(0, false)]
    public void Values_are_read_as_booleans(object value, bool expected) => Assert.Equal(expected, value.AsBool(true));

    [Fact]
    public void A_fraction_is_no_integer() =>
        Assert.Equal("Cant convert [4.2] to int", Assert.Throws<ArgumentException>(() => "4.2".AsInt()).Message);

    [Fact]
    public void Log_lines()
    {
        LogExtensions.Log("Loaded", 3);
        // Names and values are paired by position, and a name without a value gets "-". The space
        // after the first comma is kept, hence two spaces before b.
        LogExtensions.LogF("a, b,c", 1, 2);
        // With no names, just the values are listed.
        LogExtensions.LogF("", 1, 2, 3);
        LogExtensions.CLogF("x", 5);
        LogExtensions.CLogRed("Fail");
        LogExtensions.CLogFormat("{0}!", "Done".ToColored("00FF00"));
        // A collection goes to the error log with one item on a line.
        LogExtensions.LogEr([1, 2]);
        LogExtensions.Print("nothing", LogLevel.Assert);
        // The whole list is compared, so it also proves that the red line is logged as Info and
        // the Assert line is not.
        Assert.Equal(
            [
                "Loaded: 3",
                "a: 1,  b: 2, c: -",
                "1, 2, 3",
                "$<color=green><b>x</b></color>: <b>5</b>",
                "$<color=red><b>Fail</b></color>",
                "$<color=green><b><color=#00FF00>Done</color>!</b></color>",
            ],
            _box.Logged(LogLevel.Info)
        );
        Assert.Equal("1\n2\n", _box.Logged(LogLevel.Error).Single().ReplaceLineEndings("\n"));
    }

    [Fact]
    public void Collections()
    {
        List<(int Key, char Name)> pairs = [(2, 'a'), (1, 'b'), (2, 'c'), (1, 'd')];
        // Items with equal keys keep their order: b stays before d and a before c. The built-in
        // List.Sort does not promise that.
        Assert.Equal("bdac", string.Concat(pairs.OrderBy((a, b) => a.Key - b.Key).Select(pair => pair.Name)));
        pairs.StableSort((a, b) => a.Key - b.Key);
        Assert.Equal("bdac", string.Concat(pairs.Select(pair => pair.Name)));
        Assert.Equal("cadb", string.Concat(pairs.FastReverse().Select(pair => pair.Name)));

        List<int> numbers = [.. Enumerable.Range(0, 100)];
        Assert.Same(numbers, numbers.Shuffle());
        // Fails by chance only if the shuffle leaves all hundred numbers in place, which is
        // practically impossible.
        Assert.NotEqual(Enumerable.Range(0, 100), numbers);
        Assert.Equal(Enumerable.Range(0, 100), numbers.Order());
        numbers.Resize(3);
        // Growing fills the new places with 7. The list now has five items, which the bounds 4 and
        // 5 below depend on.
        numbers.Resize(5, 7);
        Assert.Equal([7, 7], numbers[3..]);
        var lists = new Dictionary<char, List<int>>();
        lists.AddSafe('a', 1);
        lists.AddSafe('a', 2);
        Assert.Equal([1, 2], lists['a']);

        var source = new Dictionary<int, List<int[]>>
        {
            [1] =
            [
                [1],
            ],
        };
        // Writes into the innermost array of the copy; the source keeps its 1 only if the arrays
        // were copied too.
        source.DeapCopy()[1][0][0] = 9;
        Assert.Equal(1, source[1][0][0]);
        All<int, bool>(index => numbers.OutOfBounds(index), (-1, true), (0, false), (4, false), (5, true));
        Assert.False(new[] { "a" }.TryFirstOrDefault(text => text == "b", out var none) || none != null);
        // The view is not a copy: clearing the list empties it as well.
        var view = numbers.ToReadOnlyCollection()!;
        numbers.Clear();
        Assert.Empty(view);
        // The result is as long as the shorter input, so the third byte is dropped. 0xFF ^ 0x0F =
        // 0xF0.
        Assert.Equal([0xF0, 0x00], new byte[] { 0xFF, 0x0F, 1 }.Xor([0x0F, 0x0F])!);
        // An empty segment gives null, not an empty array.
        Assert.Null(new ArraySegment<byte>([1, 2], 1, 0).ConvertToArray());
    }

    [Fact]
    public void Containers()
    {
        var made = 0;
        // The pool has room for one list, so the second Get logs an error and still makes a list,
        // numbered 1. The last callback runs on release, which is why second ends as 1, -1.
        var pool = new Pool<List<int>>(1, () => [made++], list => list.Add(-1));
        var (first, second) = (pool.Get(), pool.Get());
        Assert.Single(_box.Logged(LogLevel.Error));
        pool.Release(second);
        pool.Release(first);
        pool.Release(null);
        // Lists come back in the order of their release, second before first, and the released
        // null is not handed out.
        Assert.Equal((second, first), (pool.Get(), pool.Get()));
        Assert.Equal([1, -1], second);

        var map = new SerializableDictionary<string, int> { ["a"] = 1, ["b"] = 2 };
        var text = JsonConvert.SerializeObject(map);
        // Keys and values are written as two arrays matched by position.
        Assert.Equal("{\"_keys\":[\"a\",\"b\"],\"_values\":[1,2]}", text);
        Assert.Equal(2, JsonConvert.DeserializeObject<SerializableDictionary<string, int>>(text)!["b"]);

        var ring = new RingBuffer<int>(5);
        // The capacity is raised to a power of two, so 5 becomes 8.
        Assert.Equal((8, false), (ring.Capacity, ring.TryDequeue(out _)));
        // One thread writes and one reads. 100,000 numbers pass through 8 places, so a full buffer
        // must hold up the writer and an empty one the reader, with nothing lost or reordered.
        var producer = new Thread(() =>
        {
            for (var i = 0; i < 100_000; i++)
                ring.Enqueue(i);
        });
        producer.Start();
        for (var i = 0; i < 100_000; i++)
            Assert.Equal(i, ring.Dequeue());
        var round = new CircularArray<int>([1, 2, 3]);
        // Next and Prev take an index and wrap around: after 2 comes 0, before 0 comes 2. The
        // Value variants return the item there.
        Assert.Equal((0, 2, 1, 3), (round.Next(2), round.Prev(0), round.NextValue(2), round.PrevValue(0)));
    }

    /// <summary>
    /// B and C share the value 1, so turning a number into a name is ambiguous, and the tests
    /// expect B.
    /// </summary>
    enum Letters
    {
        A,
        B,
        C = 1,
    }

    [Fact]
    public void Enums()
    {
        var enums = new EnumsCompliancer();
        Assert.Equal("B", enums.GetEnumeratorName<Letters>(1));
        Assert.Equal(
            (1, null, Letters.B),
            (
                enums.GetEnumeratorValue<Letters>("C"),
                enums.GetEnumeratorValue<Letters>("b"),
                enums.GetEnumerator<Letters>(1)
            )
        );
        Assert.Null(enums.GetEnumDictionary<int>());
        // The list has one entry for each name, so the shared value appears twice.
        Assert.Equal([Letters.A, Letters.B, Letters.C], enums.GetEnumerators<Letters>()!);
        Assert.Equal(Letters.B, enums.GetIntEnumeratorDictionary<Letters>()![1]);
        // The second call must return the very same dictionary, not an equal one.
        Assert.Same(enums.GetStringEnumeratorDictionary<Letters>(), enums.GetStringEnumeratorDictionary<Letters>());
        All<string?, Letters>(
            text => EnumUtils.TryParseEnum(out Letters found, text, Letters.B) ? found : found,
            ("a", Letters.A),
            ("Z", Letters.B),
            (null, Letters.B)
        );
    }

    [Fact]
    public void Numbers()
    {
        // Zero has no Roman numeral and gives empty text; the upper limit is 3999.
        All<int, string>(number => number.ToRoman(), (1994, "MCMXCIV"), (3999, "MMMCMXCIX"), (4, "IV"), (0, ""));
        Assert.Throws<ArgumentOutOfRangeException>(() => 4000.ToRoman());
        // Input need not be sorted. An even count takes the mean of the middle two, (2 + 3) / 2 =
        // 2.5, and no values give 0.
        All<long[], double>(values => values.Median(), ([5, 1, 3], 3), ([4, 1, 3, 2], 2.5), ([], 0));
        All<uint, double>(quarter => new long[] { 1, 2, 3, 4, 5, 6, 7 }.Quartile(quarter), (1, 2), (2, 4), (3, 6));
        // The place between sorted values is interpolated: 0.5 × 3 = 1.5, halfway between 20 and
        // 30.
        All<double, double>(part => new[] { 40, 10, 30, 20 }.Percentile(part, 0.0001), (0.5, 25), (0, 10), (1, 40));
        // Sample deviation: the squared distances from the mean 5 add up to 32, and the root of 32
        // / 7 is 2.138. Dividing by 8 would give 2.
        Assert.Equal(2.138, new long[] { 2, 4, 4, 4, 5, 5, 7, 9 }.StandardDeviation(), 3);
        // Despite its name, round cuts towards zero: 378.9 becomes 378 for either sign.
        All<float, float>(number => KestroMath.round(number, 100), (3.789f, 3.78f), (-3.789f, -3.78f));
        // Where the logarithm is undefined, as for base 1, a negative base or the number 0, the
        // result is 0 and not NaN or infinity.
        All<(float, float), float>(
            pair => KestroMath.log(pair.Item1, pair.Item2),
            ((8, 2), 3),
            ((8, 1), 0),
            ((0, 2), 0),
            ((8, -2), 0)
        );
        // Bits count from 0 at the low end: 5 is binary 101, so bit 2 is set and bit 1 is not.
        Assert.True(((byte)5).IsBitSet(2) && !((byte)5).IsBitSet(1));
        Assert.Throws<ArgumentOutOfRangeException>(() => ((byte)5).IsBitSet(8));
        var bits = 0;
        // Bit 31 is the sign bit, so setting it alone gives int.MinValue.
        NumberExtensions.SetBit(ref bits, 31);
        Assert.Equal(int.MinValue, bits);
        NumberExtensions.UnsetBit(ref bits, 31);
        // The internal variant has no range check. C# takes an int shift modulo 32, so bit 32 is
        // read as bit 0.
        Assert.Equal((0, true), (bits, NumberExtensions.IsBitSetInternal(1, 32)));

        // The tolerance is relative: 0.01 of 100 allows a difference of 1, with the limit
        // included.
        All<double, bool>(other => KestroMath.Equals(100, other, 0.01), (101, true), (102, false));
        // Here the tolerance is absolute, and a difference of exactly 0.5 still counts as equal.
        All<float, bool>(
            other => FloatUtils.IsEqualByEpsilon(1, other, 0.5f),
            (1.5f, true),
            (0.5f, true),
            (0.4f, false)
        );
        Assert.Equal(MathF.PI / 2, KestroMath.degToRad(90), 6);
        Assert.Equal((1, 4), (KestroMath.MinFloat(3, 1, 2, 4), KestroMath.MaxFloat(3, 1, 2, 4)));
        // Both cut the further digits off: 2.999 does not become 3.
        Assert.Equal((2.99f, "2.12"), (KestroMath.roundToOrder(2.999f, 2), KestroMath.roundToOrderString(2.125f, 2)));
        Assert.Equal((1.24f, 180), (MathExtensions.RoundUp(1.231f, 2), KestroMath.radToDeg(MathF.PI)));
        Assert.Equal(0.8f, new Quaternion(0, 0, 3, 4).NormalizeQuorl().W, 6);
        // The low byte is the sum of the characters, 495 mod 255 = 0xF0; the high byte is the sum
        // of the running sums, 1475 mod 255 = 0xC8.
        Assert.Equal(0xC8F0, Checksum.Fletcher16("abcde"u8.ToArray()));
        Assert.Equal("<1.0, 2.5, -3.0>", new Vector3(1, 2.5f, -3).ToLog());
        Assert.Equal(new Vector3(-1, 2, -3), new Vector3(1, 2, 3).Negate(Vector3ValueType.X, Vector3ValueType.Z));
    }

    [Fact]
    public void Three_numbers_make_a_vector_and_fewer_are_logged()
    {
        Assert.Equal(new Vector3(1, -2.5f, 3), Vector3D.GetFromString("1 -2.5 3"));
        Assert.Equal(Vector3.Zero, Vector3D.GetFromString("1 2"));
        Assert.Equal(new Vector3(5, 10, 15), Vector3D.getDivisionPoint3D(default, new(10, 20, 30), 0.5f));
        // Exactly one error: the text with two numbers logs it, and the complete one logs nothing.
        Assert.Single(_box.Logged(LogLevel.Error));
    }

    [Fact]
    public void A_text_in_pieces_has_the_hash_of_the_whole()
    {
        using var hash = MD5.Create();
        hash.AppendStringToHash("a", isFinal: false);
        // A null piece adds nothing and does not end the hash. Hash can be read only after the
        // final piece.
        hash.AppendStringToHash(null, isFinal: false);
        hash.AppendStringToHash("bc", isFinal: true);
        Assert.Equal(MD5.HashData("abc"u8), hash.Hash);
    }

    [Fact]
    public void Rotations_fit_six_bytes()
    {
        Assert.Equal(new CompressedQuaternion(0x6FFF, 0xDFFF, 0xBFFF), new CompressedQuaternion(Quaternion.Identity));
        // The fixed seed repeats the same rotations in each run, so a failure can be reproduced.
        var random = new Random(3);
        for (var i = 0; i < 2000; i++)
        {
            var q = Quaternion.Normalize(
                new(
                    random.NextSingle() - 0.5f,
                    random.NextSingle() - 0.5f,
                    random.NextSingle() - 0.5f,
                    random.NextSingle() - 0.5f
                )
            );
            // q and -q are the same rotation, so the sign of the dot product is ignored. For unit
            // quaternions a value near 1 means nearly the same rotation.
            Assert.InRange(MathF.Abs(Quaternion.Dot(q, new CompressedQuaternion(q).ToQuaternion())), 0.9999f, 1.0001f);
        }
        Assert.False(float.IsNaN(new CompressedQuaternion(0x1FFF, 0xFFFF, 0xFFFF).ToQuaternion().X));

        var written = new MemoryStream();
        new CompressedQuaternion(1, 2, 0x304).WriteTo(new BinaryWriter(written));
        // Each part is written low byte first: 0x304 becomes 4, 3.
        Assert.Equal([1, 0, 2, 0, 4, 3], written.ToArray());
        written.Position = 0;
        Assert.Equal(new CompressedQuaternion(1, 2, 0x304), CompressedQuaternion.ReadFrom(new BinaryReader(written)));
    }

    /// <summary>
    /// The first capsule runs from (0, 0) to (4, 0), and both have the same radius. They touch if
    /// the segments are no further apart than two radii: a gap of 1.5 passes with radius 1 and
    /// fails with 0.5. Crossing segments touch even at radius 0.
    /// </summary>
    [Theory]
    [InlineData(0, 1.5f, 4, 1.5f, 1, true)]
    [InlineData(0, 1.5f, 4, 1.5f, 0.5f, false)]
    [InlineData(2, -1, 2, 1, 0.1f, true)]
    [InlineData(5, 0, 8, 0, 0.6f, true)]
    [InlineData(5, 0, 8, 0, 0.4f, false)]
    [InlineData(2, 0.5f, 2, 3, 0, false)]
    [InlineData(2, -0.5f, 2, 3, 0, true)]
    public void Capsules(float x1, float y1, float x2, float y2, float radius, bool touch)
    {
        Vector2 a = default,
            b = default;
        Assert.Equal(
            touch,
            Vector2D.GetIntersectOfCapsulesPoint2D(
                new(0, 0),
                new(4, 0),
                radius,
                new(x1, y1),
                new(x2, y2),
                radius,
                ref a,
                ref b
            )
        );
        // The points are checked only on a touch. The small addition allows for float rounding.
        if (touch)
            Assert.InRange(Vector2.Distance(a, b), 0, radius * 2 + 1e-4f);
        // This overload takes four corners, a rectangle hanging below the same segment. The second
        // capsule stays above that edge or crosses it, so the expected answer is unchanged.
        Assert.Equal(
            touch,
            Vector2D.GetIntersectOfCapsulesPoint2D(
                new(0, 0),
                new(4, 0),
                new(4, -3),
                new(0, -3),
                radius,
                new(x1, y1),
                new(x2, y2),
                radius,
                ref a,
                ref b
            )
        );
    }
}
