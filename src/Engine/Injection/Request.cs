using System.Text;

namespace Engine.Injection;

/// <summary>What is being asked for right now, and by whom; the outermost question first.</summary>
readonly record struct Request(Type Contract, object? Id, Type? Consumer, string? Name, Binding? Binding)
{
    [ThreadStatic]
    static List<Request>? open;

    static List<Request> Open => open ??= [];

    public static Binding? Last => Open.Count > 0 ? Open[^1].Binding : null;

    public static void Begin(in Request request) => Open.Add(request);

    public static void End() => Open.RemoveAt(Open.Count - 1);

    /// <summary>Now it is known who answers the last question.</summary>
    public static void Answer(Binding binding) => Open[^1] = Open[^1] with { Binding = binding };

    public static bool IsAnswering(Binding binding)
    {
        for (var i = Open.Count - 1; i >= 0; i--)
            if (Open[i].Binding == binding)
                return true;
        return false;
    }

    /// <summary>The way to here, a line a question.</summary>
    public static string Path()
    {
        var text = new StringBuilder();
        foreach (var request in Open)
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
    /// <summary>As one writes it: Factory&lt;ShopArgs, IModule&gt;.</summary>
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
