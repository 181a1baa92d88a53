using System.Collections;
using System.Numerics;
using System.Reflection;
using Engine.Content;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Newtonsoft.Json.Linq;

namespace Engine.UI;

/// <summary>Builds objects from the view templates in <c>content/views</c>. In these files a key with a capital letter
/// names a behaviour and its members; the other keys describe the object itself. <c>view</c> inserts another template,
/// and <c>set</c> changes parts of that by name. Members that refer to parts of the view are filled with the object of
/// the same name.</summary>
public sealed class ViewLibrary
{
    const string Folder = "views",
        StyleFile = $"{Folder}/styles.json";
    static readonly string[] PlainKeys =
    [
        "view",
        "name",
        "active",
        "layer",
        "at",
        "anchors",
        "pivot",
        "position",
        "size",
        "margin",
        "rotation",
        "scale",
        "place",
        "children",
        "set",
    ];

    readonly ContentFolder content;
    readonly UserInterface ui;
    readonly AuthoredJson json = new();
    readonly Dictionary<string, Type> behaviours = [];
    readonly Dictionary<string, SceneObject> templates = [];
    readonly Dictionary<string, Color> palette;
    readonly JObject styles;
    readonly Dictionary<Type, ViewMember[]> members = [];
    readonly HashSet<string> building = [];

    /// <summary>The templates that <see cref="BuildAhead"/> has built, until unused ones are dropped.</summary>
    readonly HashSet<string> ahead = [];

    /// <param name="assemblies">Assemblies with behaviours that templates may name, besides the engine's.</param>
    public ViewLibrary(UserInterface ui, params Assembly[] assemblies)
    {
        this.ui = ui;
        content = ui.Content;
        foreach (var type in FindBehaviours(assemblies))
            behaviours.TryAdd(type.Name, type);
        palette = content.Exists($"{Folder}/palette.json")
            ? json.Read<Dictionary<string, Color>>(content, $"{Folder}/palette.json")
            : [];
        styles = content.Exists(StyleFile) ? AuthoredJson.Tree(content, StyleFile) : [];
        ui.Views = this;
    }

    /// <summary>Finds the behaviours that templates may name: those of the assemblies, then the engine's.</summary>
    public static IEnumerable<Type> FindBehaviours(params IEnumerable<Assembly> assemblies) =>
        from assembly in assemblies.Append(typeof(ViewLibrary).Assembly).Distinct()
        from type in assembly.GetTypes()
        where type.IsSubclassOf(typeof(SceneBehaviour))
        where type is { IsAbstract: false, IsGenericType: false }
        where type.GetConstructor([]) != null
        select type;

    public IEnumerable<string> Names =>
        content
            .AllNames.Where(file =>
                file.StartsWith($"{Folder}/", StringComparison.Ordinal)
                && file.EndsWith(".json", StringComparison.Ordinal)
            )
            .Select(file => file[(Folder.Length + 1)..^5])
            .Where(name => name is not ("palette" or "styles"));

    public Color Palette(string name) =>
        palette.TryGetValue(name, out var color)
            ? color
            : throw new ContentException(
                $"views/palette.json has no colour '{name}'.{Nearest.Hint(name, palette.Keys)}"
            );

    /// <summary>Makes a new instance of a template.</summary>
    /// <param name="prepare">Called with the instance before anything on it is enabled.</param>
    public SceneObject Create(
        string name,
        SceneStage stage,
        SceneObject? parent = null,
        Action<SceneObject>? prepare = null
    ) => Template(name).Copy(stage, parent, prepare);

    /// <summary>Makes a new instance of a template, and returns the behaviour on its top object.</summary>
    public T Create<T>(string name, SceneObject parent, Action<SceneObject>? prepare = null)
        where T : SceneBehaviour =>
        Create(name, parent.Stage!, parent, prepare).Get<T>()
        ?? throw new ContentException($"{Folder}/{name}.json has no {typeof(T).Name} on its top object.");

    /// <summary>Returns the template itself, which may be copied but not changed.</summary>
    public SceneObject Template(string name)
    {
        if (templates.TryGetValue(name, out var template))
            return template;
        var file = $"{Folder}/{name}.json";
        if (!content.Exists(file))
            throw new ContentException($"There is no view '{name}'.{Nearest.Hint(name, Names)}");
        if (!building.Add(name))
            throw new ContentException($"{content.PathOf(file)} contains itself.");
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

    /// <summary>Builds a template that is going to be needed soon, with all templates within it. They are kept the
    /// first time that unused ones are dropped.</summary>
    public void BuildAhead(string name)
    {
        var known = templates.Keys.ToHashSet();
        Template(name);
        ahead.UnionWith(templates.Keys.Where(built => !known.Contains(built)));
    }

    /// <summary>Has worker threads read the sprites of views that are going to be built soon, and of the views within
    /// them.</summary>
    public void ReadAhead(params string[] names) =>
        Task.Run(() =>
        {
            foreach (var sprite in SpritesIn(names))
                ui.Sprites.ReadAhead(sprite);
        });

    /// <summary>Hands the large pictures of views to the driver, one in each frame, so that the views can appear without
    /// a pause.</summary>
    public void PrepareToShow(params string[] names) =>
        Streams
            .RunInBackground(_ => Task.FromResult(SpritesIn(names).Where(ui.Sprites.Exists).ToArray()))
            .Subscribe(sprites =>
            {
                foreach (var sprite in sprites)
                    if (ui.Sprites.Find(ui.Sprites[sprite]).texture is var texture and not Atlas)
                        ui.Picture.ShownSoon.Enqueue(texture);
            });

    IEnumerable<string> SpritesIn(string[] views)
    {
        var seen = new HashSet<string>();
        return views.SelectMany(view => SpritesIn(view, seen)).Distinct();
    }

    /// <summary>Returns what may be sprites in a view and in the views within it.</summary>
    IEnumerable<string> SpritesIn(string view, HashSet<string> seen)
    {
        var file = $"{Folder}/{view}.json";
        if (!seen.Add(view) || !content.Exists(file))
            yield break;
        foreach (var value in AuthoredJson.Tree(content, file).DescendantsAndSelf().OfType<JValue>())
        {
            if (value.Value is not string text)
                continue;
            if (value.Parent is JProperty { Name: "view" })
                foreach (var sprite in SpritesIn(text, seen))
                    yield return sprite;
            else if (text.Contains('/') || value.Parent is JProperty { Name: "sprite" })
                yield return text;
        }
    }

    /// <summary>Applies a style of <c>views/styles.json</c> to an object. Styles are written like the objects of views.
    /// One that doesn't exist changes nothing.</summary>
    public void Dress(SceneObject obj, string style)
    {
        if (styles[style] is JObject look)
            new Builder(this, content.PathOf(StyleFile)).Dress(obj, look);
    }

    /// <summary>Drops all templates, so that they are read anew when next asked for.</summary>
    public void Forget() => templates.Clear();

    /// <summary>Drops the templates that are no longer used.</summary>
    public void Forget(Predicate<SceneObject> isUnused)
    {
        foreach (var (name, template) in templates)
            if (isUnused(template) && !ahead.Remove(name))
                templates.Remove(name);
    }

    ViewMember[] MembersOf(Type type) =>
        members.TryGetValue(type, out var known) ? known : members[type] = ViewMember.Of(type);

    /// <summary>Builds the objects of one file.</summary>
    sealed class Builder(ViewLibrary library, string file)
    {
        readonly List<Action<SceneObject>> links = [];

        /// <summary>Behaviours that were replaced by one of a subclass, each with its replacement.</summary>
        readonly Dictionary<object, object> replacements = new(ReferenceEqualityComparer.Instance);

        public SceneObject Build(JObject tree)
        {
            var root = Make(tree);
            foreach (var link in links)
                link(root);
            if (replacements.Count > 0)
                RedirectReferences(root);
            Bind(root);
            return root;
        }

        public void Dress(SceneObject obj, JObject look)
        {
            Change(obj, look);
            foreach (var link in links)
                link(obj);
        }

        ContentException Error(JToken token, string message) =>
            new($"{AuthoredJson.LocationOf(file, token)}: {message}");

        /// <summary>An error that also suggests the most similar of the valid names.</summary>
        ContentException Error(JToken token, string message, object wrong, IEnumerable<string> right) =>
            Error(token, message + Nearest.Hint(wrong.ToString()!, right));

        SceneObject Make(JObject tree)
        {
            SceneObject obj;
            if (tree["view"] is { } view)
            {
                if (!library.content.Exists($"{Folder}/{view}.json"))
                    throw Error(view, $"There is no view '{view}'.", view, library.Names);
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
            ApplyRect(obj.GetOrAdd<RectTransform>(), tree);
            foreach (var (key, value) in tree)
            {
                if (char.IsUpper(key[0]))
                    Fill(obj, key, value!);
                else if (!PlainKeys.Contains(key))
                    throw Error(value!, $"An object of a view has no '{key}'.", key, PlainKeys);
            }
            if (tree["name"] is { } name)
                obj.Name = name.ToString();
            if (tree["active"] is { } active)
                obj.Active = (bool)active;
            if (tree["place"] is { } place)
                obj.Local = Read<LocalTransform>(place);
            if (tree["layer"] is { } layer)
                obj.Layer = RenderLayers.Named(layer.ToString());
            foreach (var child in Objects(tree["children"]))
                Make(child).SetParent(obj);
            if (tree["set"] is not JObject changes)
                return;
            foreach (var (part, change) in changes)
                Change(
                    Find(obj, part)
                        ?? throw Error(
                            change!,
                            $"{tree["view"] ?? obj.Name} has no part '{part}'.",
                            part,
                            NamesBelow(obj)
                        ),
                    (JObject)change!
                );
        }

        IEnumerable<JObject> Objects(JToken? list)
        {
            if (list == null)
                yield break;
            if (list is not JArray)
                throw Error(list, "Children stand in a list: [ { ... } ].");
            foreach (var child in list)
                yield return child as JObject ?? throw Error(child, "An object in braces is expected here.");
        }

        void ApplyRect(RectTransform rect, JObject tree)
        {
            if (tree["at"] is { } at)
                AnchorPresets.Apply(
                    rect,
                    at.ToString(),
                    () => Error(at, $"'{at}' is no place.", at, AnchorPresets.Names)
                );
            if (tree["anchors"] is { } anchors && Read<Vector4>(anchors) is var a)
            {
                rect.AnchorMin = new Vector2(a.X, a.Y);
                rect.AnchorMax = new Vector2(a.Z, a.W);
            }
            if (tree["pivot"] is { } pivot)
                rect.Pivot = Read<Vector2>(pivot);
            if (tree["margin"] is { } margin)
                rect.Fill(margin is JValue ? new Vector4((float)margin) : Read<Vector4>(margin));
            if (tree["size"] is { } size)
                rect.SizeDelta = Read<Vector2>(size);
            if (tree["position"] is { } position)
                rect.AnchoredPosition = Read<Vector2>(position);
            if (tree["rotation"] is { } turn)
                rect.Rotation = new Vector3(0, 0, (float)turn);
            if (tree["scale"] is { } scale)
                rect.Scale = scale is JValue ? new Vector3((float)scale) : new Vector3(Read<Vector2>(scale), 1);
        }

        T Read<T>(JToken token) => library.json.Convert<T>(token, file);

        void Fill(SceneObject obj, string name, JToken values)
        {
            if (!library.behaviours.TryGetValue(name, out var type))
                throw Error(values, $"There is no behaviour '{name}'.", name, library.behaviours.Keys);
            if (values is not JObject fields)
                throw Error(values, $"{name} needs its members in braces; {{}} for none.");
            var behaviour = obj.Get(type) ?? ReplaceBase(obj, type) ?? obj.Add(type);
            (behaviour as IKnowsItsSource)?.SetSource(AuthoredJson.LocationOf(file, values));
            if (fields["enabled"] is { } enabled)
                behaviour.Enabled = (bool)enabled;
            SetAll(behaviour, obj, fields);
        }

        /// <summary>If the object has a behaviour of a base class, replaces that by the subclass, with the same values.
        /// So a view can extend a plainer one.</summary>
        SceneBehaviour? ReplaceBase(SceneObject obj, Type type)
        {
            if (
                obj.Stage != null
                || obj.Behaviours.FirstOrDefault(behaviour => type.IsSubclassOf(behaviour.GetType())) is not { } plain
            )
                return null;
            var replacement = obj.Replace(plain, type);
            replacements[plain] = replacement;
            return replacement;
        }

        void RedirectReferences(SceneObject obj)
        {
            foreach (var behaviour in obj.Behaviours)
                SceneCopies.Fill(behaviour, behaviour, replacements);
            foreach (var child in obj.Children)
                RedirectReferences(child);
        }

        /// <param name="obj">The object below which named parts are looked for.</param>
        void SetAll(object owner, SceneObject obj, JObject fields)
        {
            var all = library.MembersOf(owner.GetType());
            foreach (var (key, value) in fields)
            {
                if (key == "enabled" && owner is SceneBehaviour)
                    continue;
                var member =
                    Array.Find(all, member => member.Name.Equals(key, StringComparison.OrdinalIgnoreCase))
                    ?? throw Error(
                        value!,
                        $"{owner.GetType().Name} has no '{key}'.",
                        key,
                        all.Select(member => member.Name)
                    );
                Set(owner, obj, member, value!);
            }
        }

        void Set(object owner, SceneObject obj, ViewMember member, JToken value)
        {
            if (member.Part is { } part)
            {
                // A part may be named before it is built, so it is looked for when the whole view is there.
                links.Add(root => member.Set(owner, Each(name => Part(root, obj, part, name))));
                return;
            }
            try
            {
                member.Set(
                    owner,
                    value.Type == JTokenType.Null ? null
                        : member.Item.IsAssignableTo(typeof(IOwnedData)) ? Each(item => DataAt(item, member.Item, obj))
                        : member.Item == typeof(Sprite) ? Each(SpriteAt)
                        : member.Item == typeof(Material) ? Each(MaterialAt)
                        : member.Item == typeof(TextFont) ? Each(name => library.ui.Fonts[name.ToString()])
                        : library.json.Convert(Colored(value), member.Type, file)
                );
            }
            catch (Exception error) when (error is TargetInvocationException or FormatException or ArgumentException)
            {
                throw Error(value, (error.InnerException ?? error).Message);
            }

            object Each(Func<JToken, object> read) =>
                !member.IsList
                    ? read(value)
                    : member.ListOf([
                        .. (value as JArray ?? throw Error(value, $"'{member.Name}' needs a list: [ ... ].")).Select(
                            read
                        ),
                    ]);
        }

        object DataAt(JToken value, Type type, SceneObject obj)
        {
            if (value is not JObject fields)
                throw Error(value, $"{type.Name} needs its members in braces.");
            var data = Activator.CreateInstance(type)!;
            SetAll(data, obj, fields);
            foreach (var member in library.MembersOf(type))
                if (member.IsNeeded && fields.GetValue(member.Name, StringComparison.OrdinalIgnoreCase) == null)
                    throw Error(value, $"{type.Name} needs '{member.Name}', the name of an object of the view.");
            return data;
        }

        Sprite SpriteAt(JToken value) =>
            library.ui.Sprites.Exists(value.ToString())
                ? library.ui.Sprites[value.ToString()]
                : throw Error(value, $"There is no sprite '{value}'.");

        /// <summary>Reads a material: the name of a shader, and its properties. These are numbers, lists of them,
        /// colours, or sprites for textures.</summary>
        Material MaterialAt(JToken value)
        {
            if (value is not JObject values || values["shader"] is not { } shader)
                throw Error(value, "A material is written as { \"shader\": \"Gleam\", \"_Gleam_Width\": 0.1 }.");
            if (!Shaders.ForMenus.Contains(shader.ToString()))
                throw Error(shader, $"Menus have no shader '{shader}'.", shader, Shaders.ForMenus);
            var material = new Material(shader.ToString(), shader.ToString());
            Colored(value);
            foreach (var (name, set) in values)
            {
                if (name == "shader")
                    continue;
                if (set is JArray list)
                {
                    float[] numbers = [.. list.Select(item => (float)item), .. new float[4]];
                    if (list.Count > 4)
                        material.SetFloats(name, numbers);
                    else
                        material.SetVector(name, new Vector4(numbers.AsSpan(0, 4)));
                }
                else if (set!.Type != JTokenType.String)
                    material.SetFloat(name, (float)set);
                else if (Color.TryHex(set.ToString(), out var color))
                    material.SetColor(name, color);
                else
                    material.SetTexture(name, SpriteAt(set).Texture);
            }
            return material;
        }

        /// <summary>Replaces names of palette colours, such as "@Sun", by the colours.</summary>
        JToken Colored(JToken token)
        {
            if (token is JContainer container)
                foreach (var child in container.Children().ToArray())
                    Colored(child);
            if (token is not JValue { Value: string and ['@', .. var name] } value)
                return token;
            if (!library.palette.TryGetValue(name, out var color))
                throw Error(token, $"The palette has no colour '{name}'.", name, library.palette.Keys);
            value.Value = JToken.FromObject(color).ToString();
            return token;
        }

        /// <summary>Finds the part that a member names. "Icon:Bounce" also names the behaviour, where several would
        /// fit.</summary>
        object Part(SceneObject root, SceneObject owner, Type type, JToken token)
        {
            var (name, kind) = token.ToString().Split(':') is [var first, var second]
                ? (first, second)
                : (token.ToString(), null);
            var found =
                Find(owner, name)
                ?? Find(root, name)
                ?? throw Error(token, $"The view has no object '{name}'.", name, NamesBelow(root));
            return (
                    kind == null
                        ? ViewMember.From(found, type)
                        : found.Behaviours.FirstOrDefault(behaviour =>
                            type.IsInstanceOfType(behaviour) && behaviour.GetType().Name == kind
                        )
                ) ?? throw Error(token, $"The object '{name}' has no {kind ?? type.Name}.");
        }

        /// <summary>Fills members that the file leaves out with the objects of their names. Throws if a member that
        /// must not be null has none.</summary>
        void Bind(SceneObject obj)
        {
            foreach (var behaviour in obj.Behaviours)
            foreach (var member in library.MembersOf(behaviour.GetType()))
            {
                if (member.Part is not { } part || member.IsList || member.Get(behaviour) != null)
                    continue;
                if (member.IsNamedAfterItsKind && obj.Get(part) is { } beside && beside != behaviour)
                    member.Set(behaviour, beside);
                else if (FindAmong(obj.Children, member.Name) is { } found && ViewMember.From(found, part) is { } value)
                    member.Set(behaviour, value);
                else if (member.IsNeeded)
                    throw new ContentException(
                        $"{file}: {behaviour.GetType().Name} on {obj} needs '{member.Name}', an object below it with a {part.Name}."
                            + Nearest.Hint(member.Name, NamesBelow(obj))
                    );
            }
            foreach (var child in obj.Children)
                Bind(child);
        }

        /// <summary>Finds an object below another, by name or by a path of names with / between. The one nearest to the
        /// top wins.</summary>
        static SceneObject? Find(SceneObject from, string path)
        {
            var current = from;
            foreach (var name in path.Split('/'))
                if ((current = FindAmong([current], name)) == null)
                    return null;
            return current;
        }

        /// <summary>Finds the first object of that name among these objects and all that is below them.</summary>
        static SceneObject? FindAmong(IEnumerable<SceneObject> objects, string name)
        {
            var queue = new Queue<SceneObject>(objects);
            while (queue.TryDequeue(out var current))
            {
                if (current.Name == name)
                    return current;
                foreach (var child in current.Children)
                    queue.Enqueue(child);
            }
            return null;
        }

        static IEnumerable<string> NamesBelow(SceneObject obj) =>
            obj.Children.SelectMany(child => NamesBelow(child).Prepend(child.Name));
    }
}
