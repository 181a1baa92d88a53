namespace Kestro.UI.StateSwitcher;

/// <summary>Lists the states that code requests from a view's switcher, so that tests can find templates that lack one
/// of them.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class StatesAttribute(params string[] names) : Attribute
{
    public StatesAttribute(Type enumeration)
        : this(Enum.GetNames(enumeration)) { }

    public IReadOnlyList<string> Names => names;
}
