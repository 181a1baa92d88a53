/*
 * Builds lookup tables between an enum, its animator names and their hashes, once for each pair of
 * type arguments. Reflection reads the names from the constants of TNames, and the other tables
 * are derived from them. The methods only look values up. Static initialisers run from top to
 * bottom, so a table must stay below those that it reads.
 */
using System.Reflection;
using Engine.Animation;

namespace Pexa.Utils.Animator;

/// <summary>Names of one animator's parameters and states. It converts between enum values, names and the hashes that
/// the animation uses. An enum value has the name of the constant with the same identifier; the value 0 has an empty
/// name.</summary>
public abstract class AnimatorVocabulary<TNames, TValue>
    where TNames : IAnimatorNames
    where TValue : struct, Enum
{
    public static IReadOnlyDictionary<TValue, string> Values { get; } =
        Enum.GetValues<TValue>().ToDictionary(value => value, NameOf);
    /// <summary>
    /// Enum.GetValues sorts by unsigned value, so Skip(1) drops the nameless 0. An enum without a 0
    /// would lose its first real value.
    /// </summary>
    public static IReadOnlyDictionary<TValue, ParameterType> ParameterTypes { get; } =
        Enum.GetValues<TValue>().Skip(1).ToDictionary(value => value, value => TNames.TypeOf(NameOf(value)));
    /// <summary>
    /// Names must be unique. Two values without a constant would both be "", and ToDictionary would
    /// throw.
    /// </summary>
    public static IReadOnlyDictionary<string, TValue> Strings { get; } =
        Values.ToDictionary(pair => pair.Value, pair => pair.Key);
    public static IReadOnlyDictionary<TValue, uint> Hashes { get; } =
        Values.ToDictionary(pair => pair.Key, pair => AnimatorHash.Of(pair.Value));
    public static IReadOnlyDictionary<string, ParameterType> TypeFromString { get; } =
        ParameterTypes.ToDictionary(pair => Values[pair.Key], pair => pair.Value);

    static readonly Dictionary<uint, TValue> ById = Hashes.ToDictionary(pair => pair.Value, pair => pair.Key);

    public static string ToString(TValue value) => Values[value];

    /// <summary>
    /// An unknown hash gives null here and the value 0 in ToEnum, whereas an unknown name throws.
    /// </summary>
    public static string? ToString(uint id) => ById.TryGetValue(id, out var value) ? Values[value] : null;

    public static TValue ToEnum(string name) => Strings[name];

    public static TValue ToEnum(uint id) => ById.GetValueOrDefault(id);

    public static uint ToHash(TValue value) => Hashes[value];

    public static uint ToHash(string name) => Hashes[Strings[name]];

    public static bool Equals(TValue value, string name) => value.Equals(Strings[name]);

    public static bool Equals(string name, TValue value) => Equals(value, name);

    public static bool Equals(TValue value, uint id) => Hashes[value] == id;

    public static bool Equals(uint id, TValue value) => Equals(value, id);

    public static bool Equals(string name, uint id) => ToHash(name) == id;

    public static bool Equals(uint id, string name) => Equals(name, id);

    /// <summary>
    /// PickupsAnimatorValues.OpeningForFly gives "Opening_ForFly"; Error has no constant and gives
    /// "".
    /// </summary>
    static string NameOf(TValue value) =>
        (string?)
            typeof(TNames).GetField(value.ToString(), BindingFlags.Public | BindingFlags.Static)?.GetRawConstantValue()
        ?? "";
}

public interface IAnimatorNames
{
    static abstract ParameterType TypeOf(string name);
}
