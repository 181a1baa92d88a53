namespace Kestro.UI.StateSwitcher;

/// <summary>On a view's switcher: the states that its code asks for, so that a template without one of them is found by
/// the tests.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class StatesAttribute(params string[] names) : Attribute
{
    public StatesAttribute(Type enumeration)
        : this(Enum.GetNames(enumeration)) { }

    public IReadOnlyList<string> Names => names;
}
