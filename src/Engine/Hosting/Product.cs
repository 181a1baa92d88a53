using System.Reflection;

namespace Engine.Hosting;

/// <summary>The name of the game that runs on the engine: the <c>Product</c> property of its build. It names the data folder and
/// the environment variables.</summary>
public static class Product
{
    public static string Name { get; } =
        typeof(Product).Assembly.GetCustomAttribute<AssemblyProductAttribute>()!.Product;

    /// <summary>For "DATA" and a game called Toy, "TOY_DATA".</summary>
    public static string Variable(string purpose) => $"{Name.ToUpperInvariant()}_{purpose}";
}
