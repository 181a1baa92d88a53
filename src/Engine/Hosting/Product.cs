using System.Reflection;

namespace Engine.Hosting;

/// <summary>The name of the game that uses the engine, from the <c>Product</c> property of its build. The data folder
/// and the environment variables are named after it.</summary>
public static class Product
{
    public static string Name { get; } =
        typeof(Product).Assembly.GetCustomAttribute<AssemblyProductAttribute>()!.Product;

    /// <summary>The name of an environment variable: for "DATA" and a game called Toy, it is "TOY_DATA".</summary>
    public static string Variable(string purpose) => $"{Name.ToUpperInvariant()}_{purpose}";
}
