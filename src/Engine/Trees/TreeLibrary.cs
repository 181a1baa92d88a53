/*
 * Builds behaviour trees from JSON by matching task names to types found through reflection. Make
 * gives each tree its own Reader, which walks the JSON recursively, creates the tasks, links
 * children and sets parameters. Parsed files are kept and shared between trees, while tasks and
 * variables are created anew for each tree. Mistakes in a file end in a ContentException that
 * names the place.
 */
using System.Reflection;
using Engine.Content;
using Newtonsoft.Json.Linq;

namespace Engine.Trees;

/// <summary>Reads behaviour trees from the files of a folder. A task is written as its name, or as an object with its
/// name and its parameters:
/// <code>
/// { "Selector": [
///     { "Sequence": [ { "CharacterWithinSight": { "SightRadius": 3, "target": "enemy" } }, "Punch" ] },
///     { "Tree": "race" }
/// ] }
/// </code>
/// A composite has a list of tasks, or an object with "Tasks" and its parameters. "Tree" inserts another file. Shared
/// variables are written by name, or as a value that is not shared.</summary>
public sealed class TreeLibrary(ContentFolder content, string folder, AuthoredJson json, params Assembly[] assemblies)
{
    const string Include = "Tree";

    /// <summary>
    /// Keyed by the type name without its namespace, with case mattering. Two task types of the
    /// same name, or passing the engine's own assembly as well, make ToDictionary throw.
    /// </summary>
    readonly Dictionary<string, Type> tasks = assemblies
        .Append(typeof(TreeTask).Assembly)
        .SelectMany(assembly => assembly.GetTypes())
        .Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(TreeTask)))
        .ToDictionary(type => type.Name);
    /// <summary>
    /// Filled on first use and not read again, so later edits to a file don't reach this library.
    /// The trees share these objects, so a reader must not change them.
    /// </summary>
    readonly Dictionary<string, JObject> files = [];

    AuthoredJson Json => json;

    string PathOf(string tree) => content.PathOf($"{folder}/{tree}.json");

    /// <summary>Makes a new tree for an owner.</summary>
    public BehaviorTree Make(string name, object owner)
    {
        var tree = new BehaviorTree(owner);
        var all = new List<TreeTask>();
        tree.Root = new Reader(this, tree, all).File(name);
        // Waits until all children and parameters are set, so OnAwake can rely on them. Parents
        // come before their children, because a task is listed before its children are read.
        foreach (var task in all)
            task.OnAwake();
        return tree;
    }

    JObject Tree(string name) =>
        files.TryGetValue(name, out var known)
            ? known
            : files[name] = AuthoredJson.Tree(content, $"{folder}/{name}.json");

    sealed class Reader(TreeLibrary library, BehaviorTree tree, List<TreeTask> all)
    {
        /// <summary>
        /// The files being read, innermost on top. Path takes the top one, so an error names the
        /// included file and not the one that includes it.
        /// </summary>
        readonly Stack<string> openFiles = new();
        string Path => library.PathOf(openFiles.Peek());

        public TreeTask File(string name)
        {
            // Only files still open count: a that includes b that includes a is refused, but a may
            // include b twice side by side.
            if (openFiles.Contains(name))
                throw new ContentException($"{Path}: the tree '{name}' would hold itself.");
            openFiles.Push(name);
            var task = Task(library.Tree(name));
            openFiles.Pop();
            return task;
        }

        TreeTask Task(JToken token)
        {
            var (name, value) = token switch
            {
                JValue { Type: JTokenType.String } text => ((string)text!, null),
                JObject { Count: 1 } obj when obj.Properties().First() is var only => (only.Name, only.Value),
                _ => throw Error(token, "a task is a name, or an object that holds one name"),
            };
            // A bare "Tree" without a value is looked up as an ordinary task name.
            if (name == Include && value != null)
                return File((string)value!);
            if (!library.tasks.TryGetValue(name, out var type))
                throw Error(token, $"there is no task '{name}'.{Nearest.Hint(name, library.tasks.Keys)}");
            var task = (TreeTask)Activator.CreateInstance(type)!;
            task.Tree = tree;
            all.Add(task);
            switch (task)
            {
                case Composite composite:
                    // Any other form gives an empty list, which is refused below.
                    composite.Tasks = [.. (value as JArray ?? value?["Tasks"] as JArray ?? []).Select(Task)];
                    break;
                case Decorator decorator:
                    // The child is either under "Task", beside parameters such as "Count", or is
                    // the whole value, as in { "Invert": "Punch" }.
                    decorator.Task = Task(
                        (value as JObject)?["Task"] ?? value ?? throw Error(token, $"{name} needs a task")
                    );
                    break;
            }
            if (task is Composite { Tasks.Length: 0 })
                throw Error(token, $"{name} needs tasks");
            // When the whole value is the child, its property is the child's name and not a
            // parameter. Without this check, { "Invert": { "Wait": {} } } would look for a member
            // "Wait" on Invert and fail.
            var isWhole = task is Decorator && (value as JObject)?["Task"] == null;
            if (value is JObject members && !isWhole)
                foreach (var member in members.Properties())
                    if (!(task is Composite && member.Name == "Tasks" || task is Decorator && member.Name == "Task"))
                        Set(task, member);
            return task;
        }

        void Set(TreeTask task, JProperty member)
        {
            var members = task.GetType()
                .GetMembers(BindingFlags.Instance | BindingFlags.Public)
                .Where(candidate => candidate is FieldInfo or PropertyInfo { CanWrite: true })
                .ToList();
            // Case is ignored here, unlike in task names, so "sightRadius" also sets SightRadius.
            switch (members.Find(candidate => candidate.Name.Equals(member.Name, StringComparison.OrdinalIgnoreCase)))
            {
                case FieldInfo field:
                    field.SetValue(task, Value(field.FieldType, member.Value));
                    break;
                case PropertyInfo property:
                    property.SetValue(task, Value(property.PropertyType, member.Value));
                    break;
                default:
                    throw Error(
                        member,
                        $"{task.GetType().Name} has no '{member.Name}'.{Nearest.Hint(member.Name, members.Select(candidate => candidate.Name))}"
                    );
            }
        }

        object Value(Type type, JToken value)
        {
            if (!type.IsSubclassOf(typeof(SharedVariable)))
                return library.Json.Convert(value, type, Path);
            // For a shared variable, a string is a name and anything else a value. The number 3
            // makes a variable holding 3 that is not entered in the tree, so no other task can
            // reach it by name.
            if (value.Type != JTokenType.String)
            {
                var variable = (SharedVariable)Activator.CreateInstance(type)!;
                type.GetField("Value")!.SetValue(variable, library.Json.Convert(value, variable.ValueType, Path));
                return variable;
            }
            var name = (string)value!;
            // The first task to use a name creates the variable with its default value. Later ones
            // must ask for exactly the same type, since the same object is handed to them.
            if (!tree.Variables.TryGetValue(name, out var known))
                tree.Variables[name] = known = (SharedVariable)Activator.CreateInstance(type)!;
            return known.GetType() == type
                ? known
                : throw Error(value, $"'{name}' is a {known.GetType().Name} elsewhere and a {type.Name} here");
        }

        ContentException Error(JToken token, string message) =>
            new($"{AuthoredJson.LocationOf(Path, token)}: {message}");
    }
}
