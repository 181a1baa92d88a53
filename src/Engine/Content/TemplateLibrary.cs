using Engine.Entities;

namespace Engine.Content;

/// <summary>All entity templates by name. They are defined by files or by code, and a world builds a template when it
/// first needs it.</summary>
public sealed class TemplateLibrary
{
    readonly Dictionary<Hash128, (string name, Func<World, Entity> build)> templates = [];

    public IEnumerable<string> Names => templates.Values.Select(template => template.name);

    /// <summary>Adds a template. It replaces an earlier one of the same name.</summary>
    public void Add(string name, Func<World, Entity> build) => templates[Hash128.Of(name)] = (name, build);

    /// <summary>Adds a template for each file of a folder, named like the file.</summary>
    public void AddFolder(ContentFolder content, string folder, EntityRecipes recipes)
    {
        foreach (var file in content.Names(folder, "*.json"))
        {
            var path = content.PathOf($"{folder}/{file}");
            var recipe = recipes.Parse(content.ReadText($"{folder}/{file}"), path);
            Add(Path.GetFileNameWithoutExtension(file), world => recipes.Build(world, recipe, path));
        }
    }

    internal Func<World, Entity>? Find(Hash128 id) => templates.TryGetValue(id, out var found) ? found.build : null;
}

/// <summary>Singleton with the templates that a world has built so far; see
/// <see cref="TemplateWorlds.UseTemplates"/>.</summary>
public sealed class WorldTemplates(TemplateLibrary library) : IComponent
{
    readonly Dictionary<Hash128, Entity> built = [];

    public TemplateLibrary Library => library;

    /// <summary>Returns the root entity to instantiate, or null when no template has that name.</summary>
    internal Entity Root(World world, TemplateReference template)
    {
        if (built.TryGetValue(template.Id, out var root) && (root.IsNull || world.Exists(root)))
            return root;
        root = library.Find(template.Id)?.Invoke(world) ?? Entity.Null;
        if (!root.IsNull)
        {
            world.Add<Template>(root);
            if (world.Has<LinkedEntity>(root))
                foreach (var linked in world.Buffer<LinkedEntity>(root).Span.ToArray())
                    world.Add<Template>(linked.Value);
        }
        return built[template.Id] = root;
    }
}

public static class TemplateWorlds
{
    public static void UseTemplates(this World world, TemplateLibrary library)
    {
        var known = world.SingletonEntity<WorldTemplates>();
        if (known.IsNull)
            world.Create(new WorldTemplates(library));
        else if (world.Get<WorldTemplates>(known).Library != library)
            world.Set(known, new WorldTemplates(library));
    }

    /// <summary>Returns the template's root, and builds it if necessary. Use it for set-up. During a match, use a
    /// <see cref="TemplateRequest"/>.</summary>
    public static Entity Template(this World world, string name)
    {
        var templates = world.Singleton<WorldTemplates>();
        var root = templates.Root(world, TemplateReference.Of(name));
        return !root.IsNull
            ? root
            : throw new ContentException(
                $"There is no template '{name}'.{Nearest.Hint(name, templates.Library.Names)}"
            );
    }
}
