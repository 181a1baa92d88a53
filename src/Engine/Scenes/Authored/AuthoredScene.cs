/*
 * Turns the JSON tree of one scene file into entities of a world. For each copy of an object,
 * BuildOnce makes an AuthoredObject, WithPieces lists its sources with the innermost piece first,
 * and Fill applies their keys and then builds the parts the same way. Components and Afterwards
 * actions wait in one list until the tree stands; those of Collect run after them. Try gathers
 * errors on the way, and Build throws them together at the end. An instance serves for one Build,
 * since its lists and random state are never reset.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Engine.Content;
using Engine.Entities;
using Engine.Maths;
using Engine.Rendering;
using Engine.Transforms;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>A scene while it is being built from its file. The file is an object that holds others in its
/// "parts".</summary>
sealed class AuthoredScene
{
    /// <summary>The keys that every object can have, besides traits and components.</summary>
    static readonly string[] Common =
    [
        "name",
        "at",
        "turn",
        "scale",
        "repeat",
        "step",
        "when",
        "piece",
        "with",
        "parts",
        "note",
        "look",
        "looks",
        "solid",
        "seen",
        "whole",
        "round",
    ];

    const int MaxRepeats = 10_000;

    /// <summary>An object's JSON, and what is needed to read it.</summary>
    /// <param name="Pieces">The names of the pieces that contain it, so that no piece can contain itself.</param>
    readonly record struct Source(JObject Tree, string File, Names Names, string Pieces = "|");

    readonly AuthoredScenes scenes;
    readonly string file;
    readonly List<string> errors = [];
    readonly List<(string location, Action action)> postponed = [];
    readonly Dictionary<string, Material> looks = [];
    readonly Dictionary<Type, object> collected = [];
    readonly List<Action> finish = [];
    XorShift random;
    int wholeThings;

    /// <summary>File and line of what is being built, for errors.</summary>
    string currentLocation;
    string readFile;

    public World World { get; }
    public Entity Entity { get; }

    /// <summary>The scene's entities, in the order in which they were created.</summary>
    public List<Entity> Made { get; } = [];
    public AuthoredObject Root { get; private set; } = null!;
    public uint TriggerCategories => scenes.TriggerCategories;

    public AuthoredScene(AuthoredScenes scenes, World world, Entity entity, string file)
    {
        this.scenes = scenes;
        World = world;
        Entity = entity;
        this.file = file;
        currentLocation = readFile = scenes.Content.PathOf(file);
        // The seed comes from the file name, so a scene draws the same random numbers in each
        // build while its formulas stay in the same order. Setting the lowest bit keeps the seed
        // from being 0, a state that xorshift can't leave.
        random = new XorShift((uint)Hash128.Of(file).Low | 1);
    }

    public void Build()
    {
        var tree = AuthoredJson.Tree(scenes.Content, file);
        Root = new AuthoredObject(this, null, LocalTransform.Identity, null) { Style = scenes.Style };
        Fill(Root, [.. WithPieces(new Source(tree, readFile, new Names()))]);
        // Counts by index, since an action may append to the list by calling Afterwards, and a
        // foreach would then throw.
        for (var i = 0; i < postponed.Count; i++)
            Try(postponed[i].location, postponed[i].action);
        // Runs when no postponed action is left, so the collections are complete. These actions
        // must not call Afterwards, which would come too late, or Collect with a new type, which
        // would change this list during the loop.
        foreach (var action in finish)
            Try(readFile, action);
        scenes.Built?.Invoke(World, Made);

        if (errors.Count > 0)
            throw new ContentException(string.Join('\n', errors));
    }

    /// <summary>Builds an object of a list, as many times as its "repeat" says.</summary>
    void Build(AuthoredObject parent, Source source) =>
        Try(
            AuthoredJson.LocationOf(source.File, source.Tree),
            () =>
            {
                if (source.Tree["repeat"] is not { } repeat)
                {
                    BuildOnce(parent, source, 0);
                    return;
                }
                var count = (int)Number(repeat, source);
                if (count is < 0 or > MaxRepeats)
                    throw new ContentException(
                        $"{LocationOf(source, repeat)}: {count} is no number of times. Take 0 to {MaxRepeats}."
                    );
                for (var i = 0; i < count; i++)
                    BuildOnce(parent, source with { Names = source.Names.Counting(i) }, i);
            }
        );

    void BuildOnce(AuthoredObject parent, Source source, int iteration)
    {
        // Evaluated for each copy, so a formula can leave out single ones: "=i" with a repeat of 3
        // builds copies 1 and 2, but not 0.
        if (source.Tree["when"] is { } when && Number(when, source) == 0)
            return;
        // With "at" (1, 0, 0) and "step" (2, 0, 0), iteration 3 stands at (7, 0, 0). Without
        // "repeat" the iteration is 0, and the step has no effect.
        var position = Value(source, "at", Vector3.Zero) + Value(source, "step", Vector3.Zero) * iteration;
        var own = new LocalTransform(position, Value(source, "turn", Quaternion.Identity), Value(source, "scale", 1f));
        var name = source.Tree["name"] is { } given ? Read<string>(Resolve(given, source), source.File) : null;
        var target = new AuthoredObject(this, parent, parent.Transform.Apply(own), name);
        Fill(target, [.. WithPieces(source)]);
    }

    /// <summary>Returns an object after the piece that it is made from, which may in turn be made from another
    /// piece.</summary>
    List<Source> WithPieces(Source source)
    {
        var sources = new List<Source> { source };
        // Each round puts a piece before its user. An object made from A, which is made from B,
        // gives B, A, object, so that in Fill the later ones override the earlier. From the second
        // round on, the user is a piece itself.
        while (sources[0] is var user && user.Tree["piece"] is { } piece)
            sources.Insert(0, PieceOf(user, piece, sources.Count > 1));
        return sources;
    }

    /// <summary>Reads the file of a piece. The piece's own numbers are set to what the object that uses it says in
    /// "with".</summary>
    /// <param name="isMadeFrom">True if the user is a piece too. Its "with" then holds its own numbers, some of which
    /// may be passed on to the inner piece.</param>
    Source PieceOf(Source user, JToken piece, bool isMadeFrom)
    {
        var name = Read<string>(Resolve(piece, user), user.File);
        // The bars make only whole names match: "|gate|" is not found in "|big-gate|". Parts keep
        // the Pieces of their source, so a piece that holds itself through its parts is caught
        // too, and doesn't recurse without end.
        if (user.Pieces.Contains($"|{name}|"))
            throw new ContentException($"{LocationOf(user, piece)}: piece '{name}' would hold itself.");
        if (!scenes.Content.Exists(scenes.PieceFile(name)))
            throw new ContentException(
                $"{LocationOf(user, piece)}: there is no piece '{name}'."
                    + Nearest.Hint(
                        name,
                        scenes
                            .Content.Names(scenes.PieceFolder, "*.json")
                            .Select(file => Path.GetFileNameWithoutExtension(file))
                    )
            );
        var inner = new Source(
            scenes.Piece(name),
            scenes.Content.PathOf(scenes.PieceFile(name)),
            new Names(),
            $"{user.Pieces}{name}|"
        );
        // BuildOnce reads these keys from the object that uses the piece, so in the piece itself
        // they would have no effect.
        foreach (var wrong in new[] { "at", "turn", "scale", "repeat", "step", "when", "name" })
            if (inner.Tree[wrong] is { } token)
                throw new ContentException(
                    $"{LocationOf(inner, token)}: a piece has no \"{wrong}\" of its own. Put it into \"parts\"."
                );
        var defaults = inner.Tree["with"] as JObject ?? [];
        // A default may use those above it: with width 4, "=width * 2" gives 8. It stays 8 if the
        // user sets width to 6, because the defaults are evaluated before the user's values are
        // applied.
        foreach (var (key, value) in defaults)
            inner.Names[key] = Number(value!, inner);
        foreach (var (key, value) in user.Tree["with"] as JObject ?? [])
        {
            // The "with" of a piece also holds numbers meant only for itself, so one that the
            // inner piece doesn't know is no error.
            if (defaults[key] == null && isMadeFrom)
                continue;
            if (defaults[key] == null)
                throw new ContentException(
                    $"{LocationOf(user, value!)}: piece '{name}' has no '{key}'.{Nearest.Hint(key, defaults.Properties().Select(property => property.Name))}"
                );
            // A piece passes on its current number, not the default in its tree. If its default
            // size is 1 and its own user says 3, the inner piece gets 3.
            inner.Names[key] = isMadeFrom && user.Names.TryGet(key, out var own) ? own : Number(value!, user);
        }
        return inner;
    }

    /// <summary>Applies all keys of an object. If two sources have the same key, the later one counts. Of a component it
    /// only changes the fields that it names.</summary>
    void Fill(AuthoredObject target, ReadOnlySpan<Source> sources)
    {
        var traits = new List<(SceneTrait trait, Source source, JToken value)>();
        var components = new Dictionary<string, JToken>();
        foreach (var source in sources)
        {
            ReadStyle(target, source);
            foreach (var (key, value) in source.Tree)
            {
                if (Common.Contains(key))
                    continue;
                if (char.IsUpper(key[0]))
                {
                    // Waits until the tree is built, because a component may refer to other
                    // objects by name. The actions run in the order of the sources, so each
                    // changes what the earlier ones left in components.
                    postponed.Add(
                        (
                            LocationOf(source, value!),
                            () =>
                                scenes.Recipes.Put(
                                    World,
                                    target.Entity,
                                    key,
                                    components[key] = Change(
                                        components.GetValueOrDefault(key),
                                        Resolve(value!, source)
                                    ),
                                    source.File,
                                    name => target.Find(name).Entity
                                )
                        )
                    );
                    continue;
                }
                if (!scenes.Traits.TryGetValue(key, out var trait))
                {
                    errors.Add(
                        $"{LocationOf(source, value!)}: nothing can be '{key}'.{Nearest.Hint(key, scenes.Traits.Keys.Concat(Common))}"
                    );
                    continue;
                }
                // Unlike a component, a trait isn't merged: the later source replaces the whole
                // value. The source is kept beside it, because formulas in the value need that
                // source's names.
                traits.RemoveAll(other => other.trait == trait);
                traits.Add((trait, source, value!));
            }
        }
        // Traits with an order below 0 come first, since they may set Carries, which decides how
        // later entities are attached. OrderBy is stable, so equal orders keep their sequence in
        // the list.
        foreach (var (trait, source, value) in traits.OrderBy(entry => entry.trait.Order))
            Try(
                LocationOf(source, value),
                () =>
                {
                    readFile = source.File;
                    trait.Build(target, Resolve(value, source));
                }
            );

        // Plain components are added last. But traits may collect the object's entities before that, so its entity is
        // created now.
        foreach (var source in sources)
            if (source.Tree.Properties().Any(property => char.IsUpper(property.Name[0])))
                _ = target.Entity;
        // Parts come after the traits, because they copy the style and look for a carrier above
        // them. The parts of all sources add up, and each evaluates its formulas with the names of
        // its own source.
        foreach (var source in sources)
        foreach (var part in source.Tree["parts"] ?? new JArray())
            if (part is JObject tree)
                Build(target, source with { Tree = tree });
            else
                errors.Add($"{LocationOf(source, part)}: a part is an object in braces.");
        // Must follow the parts, whose solid shapes may have joined this object's body. Solid
        // shapes that join it later get into no collider.
        target.Complete();
    }

    static JToken Change(JToken? component, JToken change)
    {
        if (component is not JObject fields || change is not JObject changed)
            return change;
        // Copied first, as the fields may belong to the cached tree of a piece. {mass 2, drag 1}
        // changed by {mass 5} gives {mass 5, drag 1}; a nested object is replaced, not merged.
        var result = (JObject)fields.DeepClone();
        foreach (var (name, value) in changed)
            result[name] = value;
        return result;
    }

    void ReadStyle(AuthoredObject target, Source source)
    {
        ref var style = ref target.Style;
        style.Look = Value(source, "look", style.Look);
        style.Solid = Value(source, "solid", style.Solid);
        style.Seen = Value(source, "seen", style.Seen);
        style.Round = Value(source, "round", style.Round);
        // Parts inherit this number and so share it. If the scene's entity has index 3, its second
        // whole object gets 3 * 10,000 + 2 = 30,002. Scenes don't overlap while each has at most
        // 10,000 of them.
        if (Value(source, "whole", false))
            style.Thing = Entity.Index * MaxRepeats + ++wholeThings;
        // Looks belong to the whole scene, and the first of a name stays. One must be read before
        // a shape uses it, so it has to be on the object itself, above it or on one built earlier.
        foreach (var (name, look) in source.Tree["looks"] as JObject ?? [])
            looks.TryAdd(name, Read<Look>(Resolve(look!, source), source.File).ToMaterial(name));
    }

    public Material LookOf(string name, AuthoredObject user)
    {
        if (looks.TryGetValue(name, out var material))
            return material;
        if (name == "default")
            return looks[name] = new Look().ToMaterial(name);
        throw new ContentException($"There is no look '{name}'.{Nearest.Hint(name, looks.Keys)}");
    }

    /// <summary>
    /// The meshes are shared across scenes too, so the key must hold everything that the mesh
    /// depends on.
    /// </summary>
    public Mesh Shared(object key, Func<Mesh> make) => scenes.Shared(key, make);

    /// <summary>
    /// Keeps the current location, so that a later error still points to the trait that asked for
    /// the action.
    /// </summary>
    public void Afterwards(Action action) => postponed.Add((currentLocation, action));

    public T Collect<T>(Action<T> whenAllIsThere)
        where T : class, new()
    {
        if (collected.TryGetValue(typeof(T), out var known))
            return (T)known;
        var made = new T();
        collected[typeof(T)] = made;
        finish.Add(() => whenAllIsThere(made));
        return made;
    }

    public T Read<T>(JToken value) => Read<T>(value, readFile);

    T Read<T>(JToken value, string file) => scenes.Recipes.Json.Convert<T>(value, file);

    T Value<T>(Source source, string key, T otherwise) =>
        source.Tree[key] is { } value ? Read<T>(Resolve(value, source), source.File) : otherwise;

    float Number(JToken value, Source source) => Read<float>(Resolve(value, source), source.File);

    static string LocationOf(Source source, JToken value) => AuthoredJson.LocationOf(source.File, value);

    /// <summary>
    /// Calls nest: an inner one records its own error, and the outer action goes on with the next
    /// trait or part. Other kinds of exception pass through and end the build.
    /// </summary>
    void Try(string location, Action action)
    {
        var outer = currentLocation;
        currentLocation = location;
        try
        {
            action();
        }
        catch (ContentException error)
        {
            errors.Add(
                error.Message.Contains(".json(", StringComparison.Ordinal)
                    ? error.Message
                    : $"{location}: {error.Message}"
            );
        }
        catch (Exception error) when (error is FormatException or ArgumentException or InvalidOperationException)
        {
            errors.Add($"{location}: {error.Message}");
        }
        currentLocation = outer;
    }

    /// <summary>Evaluates the formulas in a value: "=i * 2" becomes a number, and "gate {i + 1}" a text.</summary>
    JToken Resolve(JToken value, Source source)
    {
        if (!HasFormula(value))
            return value;
        if (value.Type == JTokenType.String)
            return Evaluate((string)value!, value, source);
        // Works on a copy, because each repeat and each user of a piece evaluates the same tree
        // with other names.
        var copy = value.DeepClone();
        foreach (
            var text in ((JContainer)copy)
                .Descendants()
                .Where(token => token.Type == JTokenType.String && HasFormula(token))
                .ToArray()
        )
            text.Replace(Evaluate((string)text!, text, source));
        return copy;
    }

    static bool HasFormula(JToken value) =>
        value.Type == JTokenType.String
            ? ((string)value!).StartsWith('=') || ((string)value!).Contains('{')
            : value is JContainer container
                && container.DescendantsAndSelf().Any(token => token.Type == JTokenType.String && HasFormula(token));

    JToken Evaluate(string text, JToken token, Source source)
    {
        try
        {
            if (text.StartsWith('='))
                return new JValue(Formula.Evaluate(text.AsSpan(1), source.Names, ref random));
            var result = new StringBuilder();
            for (var from = 0; from < text.Length; )
            {
                var open = text.IndexOf('{', from);
                var close = open < 0 ? -1 : text.IndexOf('}', open);
                // A brace that is never closed starts no formula, so the rest is copied as it
                // stands.
                if (close < 0)
                    return result.Append(text, from, text.Length - from).ToString();
                result.Append(text, from, open - from);
                // For "gate {i + 1}" with i = 2, open is 5 and close is 11, so "i + 1" is
                // evaluated and the text becomes "gate 3". The invariant culture writes a decimal
                // point on every machine.
                result.Append(
                    Formula
                        .Evaluate(text.AsSpan(open + 1, close - open - 1), source.Names, ref random)
                        .ToString(CultureInfo.InvariantCulture)
                );
                from = close + 1;
            }
            return result.ToString();
        }
        catch (FormatException error)
        {
            throw new ContentException($"{LocationOf(source, token)}: {error.Message}", error);
        }
    }
}
