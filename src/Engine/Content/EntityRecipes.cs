using System.Reflection;
using Engine.Entities;
using Engine.Transforms;
using Newtonsoft.Json.Linq;

namespace Engine.Content;

/// <summary>Builds entities from authored JSON. Each member of the object names a component and holds its fields; for a
/// component without fields <c>true</c> stands, for one that starts switched off <c>false</c>. <c>Children</c> holds more
/// such objects by name, which live and die with their parent and stand in its space. A field that names an entity holds
/// the name of a child, or <c>root</c>.</summary>
public sealed class EntityRecipes
{
    const string Children = "Children", Root = "root";

    readonly AuthoredJson json;
    readonly Dictionary<string, Type> components = new(StringComparer.Ordinal);
    readonly Dictionary<string, Entity> names = [];

    /// <param name="converters">Readers of the game's own types.</param>
    /// <param name="assemblies">Where the components are; the engine's own are always known.</param>
    public EntityRecipes(IEnumerable<Newtonsoft.Json.JsonConverter> converters, params IEnumerable<Assembly> assemblies)
    {
        json = new AuthoredJson([.. converters, ContentConverters.For(token => Named(ContentConverters.Text(token)))]);
        foreach (var type in assemblies.Append(typeof(World).Assembly).Distinct().SelectMany(assembly => assembly.GetTypes()))
            if (!type.IsAbstract && !type.ContainsGenericParameters &&
                (typeof(IComponent).IsAssignableFrom(type) || typeof(IBufferElement).IsAssignableFrom(type)))
                components.TryAdd(type.Name, type);
    }

    public JObject Parse(string text, string file) => (JObject)json.Parse<JToken>(text, file);

    public Entity Build(World world, JObject recipe, string file)
    {
        names.Clear();
        var all = new List<(Entity entity, JObject recipe)>();
        var root = Create(recipe, Root, Entity.Null);
        foreach (var (entity, own) in all) Fill(world, entity, own, file);
        if (all.Count > 1) world.AddBuffer<LinkedEntity>(root).CopyFrom([.. all.Select(one => new LinkedEntity(one.entity))]);
        return root;

        Entity Create(JObject own, string name, Entity parent)
        {
            var entity = world.Create();
            all.Add((entity, own));
            if (!names.TryAdd(name, entity)) throw new ContentException($"{AuthoredJson.Place(file, own)}: two entities are called '{name}'.");
            if (!parent.IsNull)
            {
                world.Add(entity, new Parent(parent));
                world.Add(entity, LocalTransform.Identity);
            }
            if (own[Children] is not { } children) return entity;
            if (children is not JObject list) throw new ContentException($"{AuthoredJson.Place(file, children)}: Children holds objects by name.");
            foreach (var child in list.Properties())
                Create(child.Value as JObject ?? throw new ContentException($"{AuthoredJson.Place(file, child)}: '{child.Name}' must be an object."),
                    child.Name, entity);
            return entity;
        }
    }

    void Fill(World world, Entity entity, JObject recipe, string file)
    {
        foreach (var member in recipe.Properties())
        {
            if (member.Name == Children) continue;
            if (!components.TryGetValue(member.Name, out var type))
                throw new ContentException($"{AuthoredJson.Place(file, member)}: there is no component '{member.Name}'.{Nearest.Hint(member.Name, components.Keys)}");
            var component = ComponentType.Of(type);
            if (member.Value.Type == JTokenType.Boolean)
            {
                world.AddType(entity, component);
                if (!member.Value.Value<bool>()) world.SetEnabled(entity, component, false);
            }
            else
                world.SetBoxed(entity, json.Convert(member.Value, typeof(IBufferElement).IsAssignableFrom(type) ? type.MakeArrayType() : type, file));
        }
        if (world.Has<LocalTransform>(entity) && !world.Has<LocalToWorld>(entity)) world.Add<LocalToWorld>(entity);
    }

    Entity Named(string name) =>
        name.Length == 0 ? Entity.Null
        : names.TryGetValue(name, out var entity) ? entity
        : throw new FormatException($"there is no entity '{name}' in this recipe.{Nearest.Hint(name, names.Keys)}");
}
