/*
 * Reads the JSON of one state machine and builds the LocoStateMachine from it. Bake first takes
 * the declared names, then the groups and the names of the states, and only then the states with
 * their transitions, features and actions, which refer to those names. States are known by their
 * position in _states, which also goes into the preset keys. Errors are collected in _problems
 * while reading continues with harmless defaults, and Bake throws them together at the end. The
 * lists and counters grow during a bake, so an instance serves for one call of Bake.
 */
using Engine.Hosting;
using Kestro.QuibGF.State.Utils;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.LocoStateMachine.Serialization;

/// <summary>Turns an authored state machine into a baked one. State 0 is always an empty state without transitions. So
/// a machine's first tick is a change of state like any other, and starts the features of its default state.</summary>
sealed partial class MachineBake
{
    /// <summary>
    /// Comes first in _states, so this name always resolves to index 0, even if an authored state
    /// has it too.
    /// </summary>
    const string EmptyState = "None";

    readonly string _file;
    readonly JObject _root;
    readonly int _tickRate;
    readonly List<string> _problems = [];
    /// <summary>
    /// The position in this list is the index of the state in the machine: the authored state i is
    /// at i + 1.
    /// </summary>
    readonly List<string> _states = [EmptyState];
    readonly Dictionary<string, JArray> _groups = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<PresetKey, object> _presets = [];
    readonly List<object> _conditionPresets = [];
    ushort _conditions;
    /// <summary>
    /// Next transition id. It runs on across states, so ids are unique within the machine.
    /// </summary>
    int _transitions;

    public MachineBake(ContentFolder content, EnumNamesBlob names, int tickRate, string text, string file)
    {
        _content = content;
        _enumNames = names;
        _tickRate = tickRate;
        _file = file;
        _json = PresetJson(names);
        _root = AuthoredJson.Tree(text, file);
    }

    public LocoStateMachine Bake()
    {
        Members(_root, "DefaultState", "Timers", "Variables", "Logged", "Constants", "Slots", "Groups", "States");
        _timers = As<string[]>(_root["Timers"], []);
        _slots = As<string[]>(_root["Slots"], []);
        _variables = Numbers(_root["Variables"]);
        _constants = Numbers(_root["Constants"]);
        _logged = As<string[]>(_root["Logged"], []);
        // Only the report matters here, so the index is dropped. The loop runs only if "Logged"
        // was given, hence the "!".
        foreach (var name in _logged)
            IndexOfName(_root["Logged"]!, name, _timers.Concat(_variables.Keys), "timer or variable");
        // Groups are only collected here. Their transitions are baked anew for each state that
        // names the group, with ids and preset keys of their own.
        foreach (var group in Properties(_root["Groups"]))
            if (group.Value is JArray list)
                _groups.Add(group.Name, list);
            else
                Problem(group, "a group is a list of transitions");
        var authored = Properties(_root["States"]).ToArray();
        // The names must be complete before the first state is baked, since a transition may lead
        // to a state written further down.
        _states.AddRange(authored.Select(state => state.Name));

        // The initializers run in the written order. Presets has to stay after States, because
        // baking the states fills _presets. For an unknown default state, Math.Max turns -1 into
        // 0. Without it the cast would give 65535, an index far outside States, and
        // CheckReachability would fail before the problems are shown.
        var machine = new LocoStateMachine
        {
            DefaultState = (ushort)
                Math.Max(
                    0,
                    IndexOfName(_root["DefaultState"] ?? _root, As(_root["DefaultState"], ""), _states, "state")
                ),
            States =
            [
                new LocoState { Name = EmptyState },
                .. authored.Select((state, index) => State(state, index + 1)),
            ],
            Presets = new PresetContainer(_presets),
            StaticMemory = [.. _conditionPresets],
            TimersData = [.. _timers.Select(name => new StaticTimerData(name))],
            VarsData = [.. _variables.Select(variable => new StaticVarData(variable.Value, variable.Key))],
            ViewSlotsKeyToIndexMap = Indexes(_slots),
            VarSlotsKeyToIndexMap = Indexes(_variables.Keys),
            TimerSlotsKeyToIndexMap = Indexes(_timers),
        };
        CheckReachability(machine, authored);
        return _problems.Count == 0 ? machine : throw new ContentException(string.Join('\n', _problems));
    }

    LocoState State(JProperty authored, int index)
    {
        // If the state is no object, this is an empty one, and the state is baked without content
        // after the report.
        var state = Object(
            authored.Value,
            "Groups",
            "Features",
            "Actions",
            "AnimationParams",
            "PickupsAnimationParams",
            "Transitions"
        );
        return new LocoState
        {
            Name = authored.Name,
            ProcessorMask = Features(state["Features"], index),
            Actions = Actions(state["Actions"], new PresetKey(index, 0, 0, PresetKey.PresetType.ForActionInState, 0)),
            AnimationParameters =
            [
                .. Properties(state["AnimationParams"]).Select(parameter => Parameter(parameter, CharacterParameters)),
            ],
            PickupsAnimationParameters =
            [
                .. Properties(state["PickupsAnimationParams"])
                    .Select(parameter => Parameter(parameter, PickupParameters)),
            ],
            Transitions =
            [
                .. PrepareTransitions(state)
                    .Select((transition, i) => Transition(transition.authored, transition.name, index, i)),
            ],
        };
    }

    /// <summary>Returns the state's own transitions and those of its groups, sorted by descending priority. The order
    /// of those with equal priority is that of the sort. It must not change, because the first transition whose
    /// conditions are true is taken.</summary>
    (JObject authored, string name, int priority)[] PrepareTransitions(JObject state)
    {
        var all = new List<(JObject authored, string name, int priority)>();
        AddTransitions(state["Transitions"], "Self");
        // The name is checked first, as the lookup in _groups would throw for an unknown one.
        foreach (var group in state["Groups"] ?? new JArray())
            if (As(group, "") is var name && IndexOfName(group, name, _groups.Keys, "group") >= 0)
                AddTransitions(_groups[name], name);
        var sorted = all.ToArray();
        // Comparing b with a puts the highest first: 10, 5, 0. Array.Sort isn't stable, so equal
        // priorities needn't keep their authored order, and a stable sort in its place could
        // change which transition is taken.
        Array.Sort(sorted, (a, b) => b.priority.CompareTo(a.priority));
        return sorted;

        void AddTransitions(JToken? list, string owner)
        {
            var number = 0;
            foreach (var item in list ?? new JArray())
            {
                var transition = Object(item, "To", "Conditions", "Actions", "Priority", "Mute");
                // Muted transitions are counted too, so that the name shows the place in the
                // authored list. If the second of three is muted, the others are named 1 and 3.
                // Counting starts again for each list.
                number++;
                if (!As(transition["Mute"], false))
                    all.Add((transition, $"<b> {number}</b> ({owner})", As(transition["Priority"], 0)));
            }
        }
    }

    /// <summary>
    /// The index is the position after sorting, the same as in the Transitions of the state. The
    /// preset keys of the actions depend on it, so both must come from one order.
    /// </summary>
    LocoTransition Transition(JObject authored, string name, int state, int index)
    {
        var to = IndexOfName(authored["To"] ?? authored, As(authored["To"], ""), _states, "state");
        // Only a transition that names the empty state gets 0. An unknown name gives -1, which
        // IndexOfName has already reported.
        if (to == 0)
            Problem(authored, $"nothing may lead to '{EmptyState}': it has no way out");
        // ToArray makes Condition run once per entry, although the result is gone through twice
        // below. OfType drops null results.
        var all = (authored["Conditions"] ?? new JArray()).Select(Condition).OfType<AuthoredCondition>().ToArray();
        // Conditions with a positive Continuous go into the second list. Ids are given list by
        // list, not in authored order: for Continuous values of 0, 5 and 0, the ids starting at n
        // are n, n + 2 and n + 1.
        return new LocoTransition(
            [.. all.Where(condition => condition.Continuous <= 0).Select(Baked)],
            [.. all.Where(condition => condition.Continuous > 0).Select(Baked)]
        )
        {
            Name = name,
            To = (ushort)Math.Max(0, to),
            Id = _transitions++,
            Actions = Actions(
                authored["Actions"],
                new PresetKey(state, 0, index, PresetKey.PresetType.ForActionInTransition, 0)
            ),
        };

        LocoCondition Baked(AuthoredCondition condition) =>
            new(_conditions++, condition.Type, condition.Value, condition.Continuous);
    }

    /// <summary>Reads features by name, each with its preset or, if it has none, <c>true</c>.</summary>
    LocoFeatureMask Features(JToken? authored, int state)
    {
        var mask = LocoFeatureMask.None;
        foreach (var feature in Properties(authored))
        {
            // Case matters here, unlike in the names of states, timers or variables.
            if (!Enum.TryParse<LocoFeatureMask>(feature.Name, out var bit))
            {
                Problem(
                    feature,
                    $"there is no feature '{feature.Name}'.{Nearest.Hint(feature.Name, Enum.GetNames<LocoFeatureMask>())}"
                );
                continue;
            }
            // Preset takes any Boolean as "no preset given", so without this check false would
            // switch the feature on.
            if (feature.Value.Type == JTokenType.Boolean && !(bool)feature.Value)
            {
                Problem(feature, $"to go without '{feature.Name}', leave it out");
                continue;
            }
            mask |= bit;
            Preset(
                feature.Value,
                feature.Name,
                PresetKinds.OfFeatures.GetValueOrDefault(bit),
                new PresetKey(state, (long)bit)
            );
        }
        return mask;
    }

    /// <summary>Reads a list of actions. Each is a name, or an object with the name and the preset.</summary>
    ActionMode[] Actions(JToken? authored, PresetKey key)
    {
        var all = new List<ActionMode>();
        foreach (var item in authored ?? new JArray())
        {
            // A bare name is treated like { "name": true }, which means no preset. An object with
            // several members becomes its own text, which is then reported as an unknown action.
            var pair = item is JObject { Count: 1 } one ? one.Properties().First() : new JProperty($"{item}", true);
            if (!Enum.TryParse<ActionMode>(pair.Name, out var action))
                Problem(
                    item,
                    $"there is no action '{pair.Name}'.{Nearest.Hint(pair.Name, Enum.GetNames<ActionMode>())}"
                );
            else if (!LocoStateMachineExecutor.HasHandler(action))
                WarnWithoutHandler(item, $"the action '{action}' does nothing");
            var kind = PresetKinds.OfActions.GetValueOrDefault(action);
            // Idx is the position in the list and keeps equal actions apart: two VarSet in one
            // list get 0 and 1, where otherwise the second preset would replace the first.
            Preset(pair.Value, pair.Name, kind, key with { Mode = (long)action, Idx = all.Count }, item);
            // The converter for Ref accepts timers and variables alike, so the kind has to be
            // checked here, where the action is known.
            if (kind == typeof(Ref) && pair.Value.Type == JTokenType.String)
                CheckKindOfName(item, action, (string)pair.Value!);
            all.Add(action);
        }
        return [.. all];
    }

    /// <summary>Reports an action on a timer that names a variable, or the other way round, because it would do
    /// nothing.</summary>
    void CheckKindOfName(JToken at, ActionMode action, string name)
    {
        var wantsTimer = action == ActionMode.TimerReset;
        var isTimer = _timers.Contains(name, StringComparer.OrdinalIgnoreCase);
        var isVariable = _variables.ContainsKey(name);
        // The first comparison holds only if the name is exactly one of the two. A name that is
        // both fits either action, and one that is neither was reported by Preset. For example,
        // TimerReset with a variable "Speed" is reported.
        if (isTimer != isVariable && isTimer != wantsTimer)
            Problem(at, $"{action} needs a {(wantsTimer ? "timer" : "variable")}, and '{name}' is none");
    }

    /// <summary>Reports states that can't be reached from the default state.</summary>
    void CheckReachability(LocoStateMachine machine, JProperty[] authored)
    {
        var reached = new HashSet<int> { machine.DefaultState };
        var pending = new Stack<int>(reached);
        // Add is true only the first time, so a state is pushed once and cycles come to an end.
        // Conditions aren't considered, and muted transitions are already gone, so a state reached
        // only through those is reported. A misspelt target can cause a second report, for the
        // state it was meant to reach.
        while (pending.TryPop(out var state))
            foreach (var transition in machine.States[state].Transitions)
                if (reached.Add(transition.To))
                    pending.Push(transition.To);
        for (var i = 0; i < authored.Length; i++)
            if (!reached.Contains(i + 1))
                Problem(authored[i], $"nothing leads to the state '{authored[i].Name}'");
    }

    /// <summary>Maps name hashes to indices. If two names have the same hash, the first counts.</summary>
    static Dictionary<uint, int> Indexes(IEnumerable<string> names)
    {
        var indexes = new Dictionary<uint, int>();
        // The index must match the order of the data baked from the same names. For "A", "B", "A"
        // the map holds A at 0 and B at 1, and nothing points to 2.
        foreach (var (index, name) in names.Index())
            indexes.TryAdd(SimStateStringUtils.ComputeHash(name), index);
        return indexes;
    }

    // The following methods report errors with their location, and go on, so that all errors are found at once.

    void Problem(JToken at, string message) => _problems.Add($"{AuthoredJson.LocationOf(_file, at)}: {message}");

    /// <summary>Warns about a condition or action without a handler. The machine still works.</summary>
    void WarnWithoutHandler(JToken at, string message) =>
        Log.Warning($"{AuthoredJson.LocationOf(_file, at)}: {message}");

    /// <summary>Returns the index of a name among the declared ones, or -1 after reporting a problem. Upper and lower
    /// case are equal, as for the hash.</summary>
    int IndexOfName(JToken at, string name, IEnumerable<string> known, string what)
    {
        var index = 0;
        foreach (var candidate in known)
        {
            if (candidate.Equals(name, StringComparison.OrdinalIgnoreCase))
                return index;
            index++;
        }
        Problem(
            at,
            name.Length == 0
                ? $"the name of a {what} is missing"
                : $"there is no {what} '{name}'.{Nearest.Hint(name, known)}"
        );
        return -1;
    }

    JObject Object(JToken token, params string[] members)
    {
        if (token is JObject found)
            return Members(found, members);
        // The empty object lets callers read on, finding each member absent.
        Problem(token, $"an object with {string.Join(", ", members)} is expected here");
        return [];
    }

    JObject Members(JObject found, params string[] members)
    {
        // Only reports unknown members and removes nothing. Case matters.
        foreach (var member in found.Properties())
            if (!members.Contains(member.Name))
                Problem(member, $"there is no '{member.Name}' here.{Nearest.Hint(member.Name, members)}");
        return found;
    }

    IEnumerable<JProperty> Properties(JToken? token)
    {
        if (token is JObject found)
            return found.Properties();
        // An absent token is simply empty, but an explicit null is a token of its own and is
        // reported.
        if (token != null)
            Problem(token, "an object is expected here");
        return [];
    }

    Dictionary<string, float> Numbers(JToken? token)
    {
        var numbers = new Dictionary<string, float>(StringComparer.OrdinalIgnoreCase);
        // JSON may hold both "Speed" and "speed", which are the same name here: the first value
        // stays and the second is reported. A value that is no number is reported and stored as 0,
        // so that uses of the name don't cause further errors.
        foreach (var number in Properties(token))
            if (!numbers.TryAdd(number.Name, As(number.Value, 0f)))
                Problem(number, $"there are two '{number.Name}'");
        return numbers;
    }

    /// <summary>
    /// An absent token gives the default silently, one that can't be converted gives it after a
    /// report. Other exceptions than ContentException pass through.
    /// </summary>
    T As<T>(JToken? token, T otherwise)
    {
        if (token == null)
            return otherwise;
        try
        {
            return _json.Convert<T>(token, _file);
        }
        catch (ContentException error)
        {
            _problems.Add(error.Message);
            return otherwise;
        }
    }
}
