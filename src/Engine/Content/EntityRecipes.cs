/*
 * Turns a JSON recipe into a tree of entities in two passes. Create first makes the entities and
 * records their names, then Fill converts the components, so a field can refer to an entity that
 * comes later in the file. References are resolved by Named, which the JSON converter calls in the
 * middle of a conversion and which reads the fields names and namedOutside. Because of that shared
 * state, one instance can handle only one Build or Put at a time.
 */
using System.Reflection;
using Engine.Entities;
using Engine.Transforms;
using Newtonsoft.Json.Linq;

namespace Engine.Content;

/// <summary>Builds entities from authored JSON. Each member of the object names a component and holds its fields. For a
/// component without fields, write <c>true</c>, or <c>false</c> if it starts switched off. <c>Children</c> holds more
/// such objects by name; they are destroyed with their parent, and positioned relative to it. A field that refers to an
/// entity holds the name of a child, or <c>root</c>.</summary>
public sealed class EntityRecipes
{
    const string Children = "Children",
        Root = "root";

    /// <summary>
    /// Keyed by the bare type name, with case. When two types share a name the first one found
    /// stays, and the caller's assemblies are searched before the engine's.
    /// </summary>
    readonly Dictionary<string, Type> components = new(StringComparer.Ordinal);
    /// <summary>
    /// Holds the entities of the latest Build until the next Build or outside Put clears it.
    /// </summary>
    readonly Dictionary<string, Entity> names = [];
    /// <summary>
    /// Set only while the public Put runs; null during Build, so there an unknown name is an error.
    /// </summary>
    Func<string, Entity>? namedOutside;

    public AuthoredJson Json { get; }
    public IReadOnlyCollection<string> Components => components.Keys;

    /// <param name="converters">Converters for the game's own types.</param>
    /// <param name="assemblies">Assemblies with components. The engine's own are always known.</param>
    public EntityRecipes(IEnumerable<Newtonsoft.Json.JsonConverter> converters, params IEnumerable<Assembly> assemblies)
    {
        // The converter is bound to this instance, so it looks names up when a field is read, not
        // when it is made.
        Json = new AuthoredJson([.. converters, ContentConverters.For(token => Named(ContentConverters.Text(token)))]);
        foreach (
            var type in assemblies.Append(typeof(World).Assembly).Distinct().SelectMany(assembly => assembly.GetTypes())
        )
            if (
                !type.IsAbstract
                && !type.ContainsGenericParameters
                && (typeof(IComponent).IsAssignableFrom(type) || typeof(IBufferElement).IsAssignableFrom(type))
            )
                components.TryAdd(type.Name, type);
    }

    public JObject Parse(string text, string file) => AuthoredJson.Tree(text, file);

    public Entity Build(World world, JObject recipe, string file)
    {
        names.Clear();
        // Root first, and each parent before its children.
        var all = new List<(Entity entity, JObject recipe)>();
        var root = Create(recipe, Root, Entity.Null);
        // Must wait until Create has finished the whole tree: a component of child A may name its
        // later sibling B.
        foreach (var (entity, own) in all)
            Fill(world, entity, own, file);
        // The root's list includes the root itself and all descendants: with children A and B it
        // is root, A, B. A lone entity gets no list.
        if (all.Count > 1)
            world.AddBuffer<LinkedEntity>(root).CopyFrom([.. all.Select(entry => new LinkedEntity(entry.entity))]);
        return root;

        Entity Create(JObject own, string name, Entity parent)
        {
            var entity = world.Create();
            all.Add((entity, own));
            // Names are unique across the whole tree, not just among siblings, and no child can be
            // called root.
            if (!names.TryAdd(name, entity))
                throw new ContentException($"{AuthoredJson.LocationOf(file, own)}: two entities are called '{name}'.");
            if (!parent.IsNull)
            {
                world.Add(entity, new Parent(parent));
                // Gives a child a place at its parent's origin when its recipe has no
                // LocalTransform; one in the recipe is applied later by Fill.
                world.Add(entity, LocalTransform.Identity);
            }
            // An absent member ends the recursion, but an explicit null is a token and is refused
            // below.
            if (own[Children] is not { } children)
                return entity;
            if (children is not JObject list)
                throw new ContentException(
                    $"{AuthoredJson.LocationOf(file, children)}: Children holds objects by name."
                );
            foreach (var child in list.Properties())
                Create(
                    child.Value as JObject
                        ?? throw new ContentException(
                            $"{AuthoredJson.LocationOf(file, child)}: '{child.Name}' must be an object."
                        ),
                    child.Name,
                    entity
                );
            return entity;
        }
    }

    void Fill(World world, Entity entity, JObject recipe, string file)
    {
        foreach (var member in recipe.Properties())
            if (member.Name != Children)
                Put(world, entity, member.Name, member.Value, file);
        // Checked after the members, so that a LocalToWorld from the recipe is kept.
        if (world.Has<LocalTransform>(entity) && !world.Has<LocalToWorld>(entity))
            world.Add<LocalToWorld>(entity);
    }

    /// <summary>Adds a component to an entity. <paramref name="named"/> finds the entities that the component refers to
    /// by name.</summary>
    public void Put(World world, Entity entity, string component, JToken value, string file, Func<string, Entity> named)
    {
        // Names left from an earlier Build must not win over the caller's lookup.
        names.Clear();
        namedOutside = named;
        try
        {
            Put(world, entity, component, value, file);
        }
        finally
        {
            // Also cleared after a failure, or a later Build would pass its unknown names to this
            // caller's function.
            namedOutside = null;
        }
    }

    void Put(World world, Entity entity, string name, JToken value, string file)
    {
        if (!components.TryGetValue(name, out var type))
            throw new ContentException(
                $"{AuthoredJson.LocationOf(file, value)}: there is no component '{name}'."
                    + $"{Nearest.Hint(name, components.Keys)}"
            );
        var component = ComponentType.Of(type);
        // A boolean adds the component without reading fields, and false then switches it off.
        // Other values are converted, for a buffer element as an array of that type, so its JSON
        // is a list.
        if (value.Type == JTokenType.Boolean)
        {
            world.AddType(entity, component);
            if (!value.Value<bool>())
                world.SetEnabled(entity, component, false);
        }
        else
            world.SetBoxed(
                entity,
                Json.Convert(value, typeof(IBufferElement).IsAssignableFrom(type) ? type.MakeArrayType() : type, file)
            );
    }

    /// <summary>
    /// An empty text or JSON null means no entity. The FormatException is caught by the converter
    /// around this call, which adds path and line.
    /// </summary>
    Entity Named(string name) =>
        name.Length == 0 ? Entity.Null
        : names.TryGetValue(name, out var entity) ? entity
        : namedOutside != null ? namedOutside(name)
        : throw new FormatException($"there is no entity '{name}' in this recipe.{Nearest.Hint(name, names.Keys)}");
}
