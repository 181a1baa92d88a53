using System.Text;

namespace Engine.Injection;

/// <summary>A type that is being requested, and by whom. Requests are nested, since making an object requests
/// others.</summary>
readonly record struct Request(Type Contract, object? Id, Type? Consumer, string? Name, Binding? Binding)
{
    [ThreadStatic]
    static List<Request>? stack;

    /// <summary>The current requests of this thread, the outermost first.</summary>
    static List<Request> Stack => stack ??= [];

    public static Binding? Last => Stack.Count > 0 ? Stack[^1].Binding : null;

    public static void Begin(in Request request) => Stack.Add(request);

    public static void End() => Stack.RemoveAt(Stack.Count - 1);

    /// <summary>Records which binding provides the innermost request.</summary>
    public static void Answer(Binding binding) => Stack[^1] = Stack[^1] with { Binding = binding };

    public static bool IsAnswering(Binding binding)
    {
        for (var i = Stack.Count - 1; i >= 0; i--)
            if (Stack[i].Binding == binding)
                return true;
        return false;
    }

    /// <summary>Lists the requests that led here, each on a line, for error messages.</summary>
    public static string Path()
    {
        var text = new StringBuilder();
        foreach (var request in Stack)
        {
            text.Append("\n  ")
                .Append(request.Consumer == null ? "asked for: " : $"{request.Consumer.Named()} needs ")
                .Append(request.Contract.Named());
            if (request.Name != null)
                text.Append(" (").Append(request.Name).Append(')');
            if (request.Id != null)
                text.Append(" with the id ").Append(request.Id);
            if (request.Binding is { } binding && binding.Type != request.Contract)
                text.Append(", which is ").Append(binding.Type.Named());
        }
        return text.ToString();
    }
}

static class TypeNames
{
    /// <summary>The name of a type as it is written in code, such as Factory&lt;ShopArgs, IModule&gt;.</summary>
    public static string Named(this Type type)
    {
        if (type.IsArray)
            return type.GetElementType()!.Named() + "[]";
        var name = type.Name.Split('`')[0];
        if (type.IsGenericType)
            name += $"<{string.Join(", ", type.GetGenericArguments().Select(Named))}>";
        return type.IsNested && !type.IsGenericParameter ? $"{type.DeclaringType!.Name.Split('`')[0]}.{name}" : name;
    }
}
