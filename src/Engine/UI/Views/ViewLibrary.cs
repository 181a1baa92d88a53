using System.Collections;
using System.Numerics;
using System.Reflection;
using Engine.Content;
using Engine.Rendering;
using Engine.Scenes;
using Newtonsoft.Json.Linq;

namespace Engine.UI;

/// <summary>Builds objects from the view templates in <c>content/views</c>. A key with a capital letter names a behaviour and
/// its members, the others say where the object is; <c>view</c> puts another template there, and <c>set</c> changes parts of
/// that by name. Members that hold parts of the view are filled with the object of the same name.</summary>
public sealed class ViewLibrary
{
    const string Folder = "views", StyleFile = $"{Folder}/styles.json";
    static readonly string[] PlainKeys = ["view", "name", "active", "at", "anchors", "pivot", "position", "size", "margin", "rotation", "scale", "children", "set"];

    readonly ContentFolder content;
    readonly UserInterface ui;
    readonly AuthoredJson json = new();
    readonly Dictionary<string, Type> behaviours = [];
    readonly Dictionary<string, SceneObject> templates = [];
    readonly Dictionary<string, Color> palette;
    readonly JObject styles;
    readonly Dictionary<Type, ViewMember[]> members = [];
    readonly HashSet<string> building = [];

    /// <param name="assemblies">Where the behaviours are that templates may name, besides the engine's.</param>
    public ViewLibrary(UserInterface ui, params Assembly[] assemblies)
    {
        (this.ui, content) = (ui, ui.Content);
        foreach (var type in assemblies.Append(typeof(ViewLibrary).Assembly).Distinct().SelectMany(assembly => assembly.GetTypes()))
            if (type.IsSubclassOf(typeof(SceneBehaviour)) && type is { IsAbstract: false, IsGenericType: false } && type.GetConstructor([]) != null)
                behaviours.TryAdd(type.Name, type);
        palette = content.Exists($"{Folder}/palette.json") ? json.Read<Dictionary<string, Color>>(content, $"{Folder}/palette.json") : [];
        styles = content.Exists(StyleFile) ? AuthoredJson.Tree(content, StyleFile) : [];
        ui.Views = this;
    }

    public IEnumerable<string> Names => Directory.Exists(content.PathOf(Folder))
        ? Directory.EnumerateFiles(content.PathOf(Folder), "*.json", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(content.PathOf(Folder), file)[..^5].Replace('\\', '/'))
            .Where(name => name is not ("palette" or "styles")).Order(StringComparer.Ordinal)
        : [];

    public Color Palette(string name) => palette.TryGetValue(name, out var color) ? color
        : throw new ContentException($"views/palette.json has no colour '{name}'.{Nearest.Hint(name, palette.Keys)}");

    /// <summary>A new instance of a template.</summary>
    /// <param name="prepare">Gets it before anything on it wakes up.</param>
    public SceneObject Create(string name, SceneStage stage, SceneObject? parent = null, Action<SceneObject>? prepare = null) =>
        Template(name).Copy(stage, parent, prepare);

    /// <summary>A new instance, as the behaviour on its top object.</summary>
    public T Create<T>(string name, SceneObject parent, Action<SceneObject>? prepare = null) where T : SceneBehaviour =>
        Create(name, parent.Stage!, parent, prepare).Get<T>() ?? throw new ContentException($"{Folder}/{name}.json has no {typeof(T).Name} on its top object.");

    /// <summary>The template itself, to be copied and not to be changed.</summary>
    public SceneObject Template(string name)
    {
        if (templates.TryGetValue(name, out var template)) return template;
        var file = $"{Folder}/{name}.json";
        if (!content.Exists(file)) throw new ContentException($"There is no view '{name}'.{Nearest.Hint(name, Names)}");
        if (!building.Add(name)) throw new ContentException($"{content.PathOf(file)} contains itself.");
        try
        {
            var tree = AuthoredJson.Tree(content, file);
            tree["name"] ??= Path.GetFileName(name);
            return templates[name] = new Builder(this, content.PathOf(file)).Build(tree);
        }
        finally
        {
            building.Remove(name);
        }
    }

    /// <summary>Gives an object the look of a class, as <c>views/styles.json</c> says it in the words of a view. A class that is not there
    /// changes nothing.</summary>
    public void Dress(SceneObject obj, string style)
    {
        if (styles[style] is JObject look) new Builder(this, content.PathOf(StyleFile)).Dress(obj, look);
    }

    /// <summary>Reads all templates anew when next asked for.</summary>
    public void Forget() => templates.Clear();

    ViewMember[] MembersOf(Type type) => members.TryGetValue(type, out var known) ? known : members[type] = ViewMember.Of(type);

    /// <summary>Builds one file.</summary>
    sealed class Builder(ViewLibrary library, string file)
    {
        readonly List<Action<SceneObject>> links = [];

        public SceneObject Build(JObject tree)
        {
            var root = Make(tree);
            foreach (var link in links) link(root);
            Bind(root);
            return root;
        }

        public void Dress(SceneObject obj, JObject look)
        {
            Change(obj, look);
            foreach (var link in links) link(obj);
        }

        ContentException Wrong(JToken at, string what) => new($"{AuthoredJson.Place(file, at)}: {what}");

        /// <summary>With the nearest of the names that would have been right.</summary>
        ContentException Wrong(JToken at, string what, object wrong, IEnumerable<string> right) => Wrong(at, what + Nearest.Hint(wrong.ToString()!, right));

        SceneObject Make(JObject tree)
        {
            SceneObject obj;
            if (tree["view"] is { } view)
            {
                if (!library.content.Exists($"{Folder}/{view}.json")) throw Wrong(view, $"There is no view '{view}'.", view, library.Names);
                obj = library.Template(view.ToString()).CopyTemplate();
            }
            else
            {
                obj = new SceneObject("Object");
                obj.Add<RectTransform>();
            }
            Change(obj, tree);
            return obj;
        }

        void Change(SceneObject obj, JObject tree)
        {
            Place(obj.GetOrAdd<RectTransform>(), tree);
            foreach (var (key, value) in tree)
            {
                if (char.IsUpper(key[0])) Fill(obj, key, value!);
                else if (!PlainKeys.Contains(key)) throw Wrong(value!, $"An object of a view has no '{key}'.", key, PlainKeys);
            }
            if (tree["name"] is { } name) obj.Name = name.ToString();
            if (tree["active"] is { } active) obj.Active = (bool)active;
            foreach (var child in Objects(tree["children"])) Make(child).SetParent(obj);
            if (tree["set"] is not JObject changes) return;
            foreach (var (part, change) in changes)
                Change(Find(obj, part) ?? throw Wrong(change!, $"{tree["view"] ?? obj.Name} has no part '{part}'.", part, NamesBelow(obj)), (JObject)change!);
        }

        IEnumerable<JObject> Objects(JToken? list)
        {
            if (list == null) yield break;
            if (list is not JArray) throw Wrong(list, "Children stand in a list: [ { ... } ].");
            foreach (var child in list) yield return child as JObject ?? throw Wrong(child, "An object in braces is expected here.");
        }

        void Place(RectTransform rect, JObject tree)
        {
            if (tree["at"] is { } at) ViewPlaces.Apply(rect, at.ToString(), () => Wrong(at, $"'{at}' is no place.", at, ViewPlaces.Names));
            if (tree["anchors"] is { } anchors && Read<Vector4>(anchors) is var a) (rect.AnchorMin, rect.AnchorMax) = (new Vector2(a.X, a.Y), new Vector2(a.Z, a.W));
            if (tree["pivot"] is { } pivot) rect.Pivot = Read<Vector2>(pivot);
            if (tree["margin"] is { } margin) rect.Fill(margin is JValue ? new Vector4((float)margin) : Read<Vector4>(margin));
            if (tree["size"] is { } size) rect.SizeDelta = Read<Vector2>(size);
            if (tree["position"] is { } position) rect.AnchoredPosition = Read<Vector2>(position);
            if (tree["rotation"] is { } turn) rect.Rotation = new Vector3(0, 0, (float)turn);
            if (tree["scale"] is { } scale) rect.Scale = scale is JValue ? new Vector3((float)scale) : new Vector3(Read<Vector2>(scale), 1);
        }

        T Read<T>(JToken token) => library.json.Convert<T>(token, file);

        void Fill(SceneObject obj, string name, JToken values)
        {
            if (!library.behaviours.TryGetValue(name, out var type)) throw Wrong(values, $"There is no behaviour '{name}'.", name, library.behaviours.Keys);
            if (values is not JObject fields) throw Wrong(values, $"{name} needs its members in braces; {{}} for none.");
            var behaviour = obj.Get(type) ?? obj.Add(type);
            foreach (var (key, value) in fields)
            {
                if (key == "enabled")
                {
                    behaviour.Enabled = (bool)value!;
                    continue;
                }
                var all = library.MembersOf(type);
                var member = Array.Find(all, member => member.Name.Equals(key, StringComparison.OrdinalIgnoreCase))
                    ?? throw Wrong(value!, $"{name} has no '{key}'.", key, all.Select(member => member.Name));
                Set(behaviour, member, value!);
            }
        }

        void Set(SceneBehaviour behaviour, ViewMember member, JToken value)
        {
            if (member.Part is { } part)
            {
                // Parts can be named before they are there.
                links.Add(root => member.Set(behaviour, value is JArray list ? member.ListOf([.. list.Select(item => PartOf(root, item))]) : PartOf(root, value)));
                return;
            }
            object PartOf(SceneObject root, JToken name) => Part(root, behaviour.Object, part!, name);

            try
            {
                member.Set(behaviour, ValueOf(member.Type, value));
            }
            catch (Exception error) when (error is TargetInvocationException or FormatException or ArgumentException)
            {
                throw Wrong(value, (error.InnerException ?? error).Message);
            }
        }

        object ValueOf(Type type, JToken value) =>
            type == typeof(Sprite) ? SpriteAt(value) : type == typeof(Material) ? MaterialAt(value) : type == typeof(TextFont) ? library.ui.Fonts[value.ToString()]
                : library.json.Convert(Colored(value), type, file);

        Sprite SpriteAt(JToken value) =>
            library.ui.Sprites.Exists(value.ToString()) ? library.ui.Sprites[value.ToString()] : throw Wrong(value, $"There is no sprite '{value}'.");

        /// <summary>A shader by name, and its properties: numbers, lists of them, colours, or sprites for textures.</summary>
        Material MaterialAt(JToken value)
        {
            if (value is not JObject values || values["shader"] is not { } shader)
                throw Wrong(value, "A material is written as { \"shader\": \"Gleam\", \"_Gleam_Width\": 0.1 }.");
            if (!Shaders.ForMenus.Contains(shader.ToString())) throw Wrong(shader, $"Menus have no shader '{shader}'.", shader, Shaders.ForMenus);
            var material = new Material(shader.ToString(), shader.ToString());
            Colored(value);
            foreach (var (name, set) in values)
            {
                if (name == "shader") continue;
                if (set is JArray list)
                {
                    float[] numbers = [.. list.Select(item => (float)item), .. new float[4]];
                    if (list.Count > 4) material.SetFloats(name, numbers);
                    else material.SetVector(name, new Vector4(numbers.AsSpan(0, 4)));
                }
                else if (set!.Type != JTokenType.String) material.SetFloat(name, (float)set);
                else if (Color.TryHex(set.ToString(), out var color)) material.SetColor(name, color);
                else material.SetTexture(name, SpriteAt(set).Texture);
            }
            return material;
        }

        /// <summary>Puts in the colours that are named from the palette, as "@Sun".</summary>
        JToken Colored(JToken token)
        {
            if (token is JContainer container)
                foreach (var child in container.Children().ToArray()) Colored(child);
            if (token is not JValue { Value: string and ['@', .. var name] } value) return token;
            if (!library.palette.TryGetValue(name, out var color)) throw Wrong(token, $"The palette has no colour '{name}'.", name, library.palette.Keys);
            value.Value = JToken.FromObject(color).ToString();
            return token;
        }

        object Part(SceneObject root, SceneObject owner, Type type, JToken name)
        {
            var found = Find(owner, name.ToString()) ?? Find(root, name.ToString()) ?? throw Wrong(name, $"The view has no object '{name}'.", name, NamesBelow(root));
            return ViewMember.From(found, type) ?? throw Wrong(name, $"The object '{name}' has no {type.Name}.");
        }

        /// <summary>Fills members that the file leaves out with the objects of their names, and misses none that must not be
        /// empty.</summary>
        void Bind(SceneObject obj)
        {
            foreach (var behaviour in obj.Behaviours)
                foreach (var member in library.MembersOf(behaviour.GetType()))
                {
                    if (member.Part is not { } part || member.IsList || member.Get(behaviour) != null) continue;
                    if (Find(obj, member.Name) is { } found && found != obj && ViewMember.From(found, part) is { } value) member.Set(behaviour, value);
                    else if (member.IsNeeded)
                        throw new ContentException($"{file}: {behaviour.GetType().Name} on {obj} needs '{member.Name}', an object below it with a {part.Name}." +
                            Nearest.Hint(member.Name, NamesBelow(obj)));
                }
            foreach (var child in obj.Children) Bind(child);
        }

        /// <summary>By name, or by a way of names with / between; the nearest to the top first.</summary>
        static SceneObject? Find(SceneObject from, string path)
        {
            var at = from;
            foreach (var name in path.Split('/'))
                if ((at = Below(at, name)) == null) return null;
            return at;
        }

        static SceneObject? Below(SceneObject top, string name)
        {
            var open = new Queue<SceneObject>([top]);
            while (open.TryDequeue(out var at))
            {
                if (at.Name == name) return at;
                foreach (var child in at.Children) open.Enqueue(child);
            }
            return null;
        }

        static IEnumerable<string> NamesBelow(SceneObject obj) => obj.Children.SelectMany(child => NamesBelow(child).Prepend(child.Name));
    }
}
