using System.Collections;
using System.Reflection;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A public field or property that a template can set, on a behaviour or on data that a behaviour
/// owns.</summary>
sealed class ViewMember
{
    readonly MemberInfo info;

    ViewMember(MemberInfo info, Type type, bool isNullable)
    {
        this.info = info;
        Type = type;
        IsList = SceneCopies.ItemOf(type) != null;
        Item = SceneCopies.ItemOf(type) ?? type;
        Part = Item == typeof(SceneObject) || Item.IsAssignableTo(typeof(SceneBehaviour)) ? Item : null;
        IsNeeded = Part != null && !IsList && !isNullable;
    }

    public string Name => info.Name.TrimStart('_');
    public Type Type { get; }

    /// <summary>The type of a list's items, or the type itself if it is no list.</summary>
    public Type Item { get; }

    /// <summary>The type of the objects or behaviours of the view that the member refers to; null for other
    /// members.</summary>
    public Type? Part { get; }
    public bool IsList { get; }
    public bool IsNeeded { get; }

    /// <summary>True for members such as <c>Button Button</c> or <c>CanvasGroup Group</c>. Their behaviour may be on
    /// the same object.</summary>
    public bool IsNamedAfterItsKind
    {
        get
        {
            for (var kind = Part; kind != null && kind != typeof(SceneBehaviour); kind = kind.BaseType)
                if (kind.Name.Contains(Name, StringComparison.OrdinalIgnoreCase))
                    return true;
            return false;
        }
    }

    public static ViewMember[] Of(Type type)
    {
        var nulls = new NullabilityInfoContext();
        return
        [
            .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Where(field => !field.IsInitOnly)
                .Select(field => new ViewMember(
                    field,
                    field.FieldType,
                    nulls.Create(field).WriteState != NullabilityState.NotNull
                )),
            .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
                .Where(property =>
                    property.SetMethod is { IsPublic: true } && property.DeclaringType != typeof(SceneBehaviour)
                )
                .Select(property => new ViewMember(
                    property,
                    property.PropertyType,
                    nulls.Create(property).WriteState != NullabilityState.NotNull
                )),
        ];
    }

    public object? Get(object owner) =>
        info is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)info).GetMethod?.Invoke(owner, null);

    public void Set(object owner, object? value)
    {
        if (info is FieldInfo field)
            field.SetValue(owner, value);
        else
            ((PropertyInfo)info).SetValue(owner, value);
    }

    public object ListOf(object[] parts)
    {
        var array = Array.CreateInstance(Item, parts.Length);
        parts.CopyTo(array, 0);
        return Type.IsArray ? array : (IList)Activator.CreateInstance(Type, array)!;
    }

    public static object? From(SceneObject obj, Type part) => part == typeof(SceneObject) ? obj : obj.Get(part);
}
