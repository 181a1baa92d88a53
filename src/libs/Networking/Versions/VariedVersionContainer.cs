/*
 * Parses dotted version texts into an array of numbers and compares such arrays from left to
 * right. The operators and Equals all rest on Compare, and those that take a text parse it first.
 * Because surplus parts are ignored, equality doesn't carry over: 1.4.2 and 1.4.3 both equal 1.4
 * but not each other.
 */
namespace Kestro.ConfigVersioning;

/// <summary>Version with any number of parts. Versions are compared by the parts that both have.</summary>
public sealed class VariedVersionContainer
{
    public enum EqualityVersion
    {
        Equally,
        More,
        Less,
    }

    /// <summary>
    /// The length is fixed at construction; SetVersion only replaces the values.
    /// </summary>
    readonly int[] _versionSource;

    public VariedVersionContainer(int count) => _versionSource = new int[count];

    /// <summary>
    /// Two dots in "1.4.2" give three parts. Empty parts are reserved but skipped in parsing, so
    /// "1..2" becomes 1.2.0.
    /// </summary>
    public VariedVersionContainer(string text)
        : this(text.Count(sign => sign == '.') + 1) => SetVersion(text);

    public static VariedVersionContainer CreateVersion(string text) => new(text);

    /// <summary>Parses a version. If any part is invalid, all parts are 0.</summary>
    public void SetVersion(string text)
    {
        // Clearing first leaves zeros behind a shorter text: "2.1" set on 3.4.5 gives 2.1.0.
        SetAllAsZero();
        var parts = text.Trim().Split('.', StringSplitOptions.RemoveEmptyEntries);
        for (var i = 0; i < parts.Length; i++)
        {
            // More parts than the array holds also make the text invalid. "1.x.3" ends as 0.0.0,
            // although the 1 was already stored.
            if (
                i < _versionSource.Length
                && int.TryParse(parts[i], NumberStyles.Integer, CultureInfo.InvariantCulture, out _versionSource[i])
            )
                continue;
            SetAllAsZero();
            return;
        }
    }

    public void SetAllAsZero() => Array.Clear(_versionSource);

    /// <summary>Returns the first parts as a text; a length of 0 returns all parts.</summary>
    public string GetVersionToString(int length) =>
        length <= _versionSource.Length
            ? string.Join('.', length == 0 ? _versionSource : _versionSource[..length])
            : throw new IndexOutOfRangeException();

    public static EqualityVersion Compare(VariedVersionContainer a, VariedVersionContainer b, int? dimensions = null)
    {
        var (left, right) = (a._versionSource, b._versionSource);
        var count = dimensions ?? Math.Min(left.Length, right.Length);
        // Only an explicit dimensions value can fail here, since the default is the shorter
        // length.
        if (Math.Min(left.Length, right.Length) < count)
            throw new IndexOutOfRangeException("Error: diminsions too big");
        // The first differing part decides, as a number: 1.10 is More than 1.9.
        return left.AsSpan(0, count).SequenceCompareTo(right.AsSpan(0, count)) switch
        {
            0 => EqualityVersion.Equally,
            > 0 => EqualityVersion.More,
            _ => EqualityVersion.Less,
        };
    }

    public static bool operator ==(VariedVersionContainer? a, VariedVersionContainer? b) =>
        a is null || b is null ? ReferenceEquals(a, b) : Compare(a, b) == EqualityVersion.Equally;

    public static bool operator !=(VariedVersionContainer? a, VariedVersionContainer? b) => !(a == b);

    /// <summary>
    /// Unlike ==, the ordering operators need operands that aren't null, because Compare reads
    /// their arrays.
    /// </summary>
    public static bool operator >(VariedVersionContainer a, VariedVersionContainer b) =>
        Compare(a, b) == EqualityVersion.More;

    public static bool operator <(VariedVersionContainer a, VariedVersionContainer b) =>
        Compare(a, b) == EqualityVersion.Less;

    /// <summary>
    /// Also true if just the shared parts are equal, as in 1.4 &gt;= 1.4.2.
    /// </summary>
    public static bool operator >=(VariedVersionContainer a, VariedVersionContainer b) => !(a < b);

    public static bool operator <=(VariedVersionContainer a, VariedVersionContainer b) => !(a > b);

    /// <summary>
    /// An invalid text counts as zeros, so 1.0 &gt; "x" is true.
    /// </summary>
    public static bool operator >(VariedVersionContainer a, string b) => a > new VariedVersionContainer(b);

    public static bool operator <(VariedVersionContainer a, string b) => a < new VariedVersionContainer(b);

    public static bool operator >=(VariedVersionContainer a, string b) => a >= new VariedVersionContainer(b);

    public static bool operator <=(VariedVersionContainer a, string b) => a <= new VariedVersionContainer(b);

    public override bool Equals(object? other) => other is VariedVersionContainer version && this == version;

    /// <summary>Always 0, because versions of different lengths can be equal.</summary>
    public override int GetHashCode() => 0;

    public override string ToString() => $"VariedVersionContainer [version: {GetVersionToString(0)}]";
}
