using System.Globalization;
using Engine.Content;
using Newtonsoft.Json;

namespace Engine.Animation;

/// <summary>An animator as its author writes it. Conditions are short texts: <c>"Jump"</c>, <c>"!Grounded"</c>,
/// <c>"Speed &gt; 2"</c>, several joined by <c>&amp;</c>.</summary>
public sealed class ControllerRecipe
{
    public sealed class LayerRecipe
    {
        public string Name = "Base";
        public float Weight = 1;
        public bool Additive;

        /// <summary>Bones that the layer moves, with all that hang on them; none means the whole body.</summary>
        public string[] Bones = [];
        public string Start = "";
        public Dictionary<string, StateRecipe> States = [];

        /// <summary>Where the layer belongs whatever it plays: the first that holds decides.</summary>
        public TransitionRecipe[] Any = [];
    }

    public sealed class StateRecipe
    {
        /// <summary>One clip, or else a blend.</summary>
        public string? Clip;

        /// <summary>The parameter, or two joined by a comma, that blends the clips.</summary>
        public string? Blend;

        /// <summary>Clips by their place in the blend: <c>"0"</c> or <c>"0,1"</c>.</summary>
        public Dictionary<string, string> Clips = [];
        public float Speed = 1;

        /// <summary>A parameter that multiplies the speed.</summary>
        public string? SpeedBy;

        /// <summary>A parameter in metres a second: the feet keep up with it.</summary>
        public string? Pace;
        public TransitionRecipe[] Next = [];
    }

    public sealed class TransitionRecipe
    {
        public string To = "";
        public string When = "";
        public float Over = 0.12f;

        /// <summary>Part of the state's length that must have passed; below 0 for any time.</summary>
        public float After = -1;
        public float Offset;
        public bool Again;

        /// <summary>In a list for any state: other states that will do as well and are not left for this one.</summary>
        public string[] Or = [];
        public Interruption Interruption = Interruption.Both;
    }

    /// <summary>Parameters with their start values: <c>0.0</c> float, <c>0</c> whole, <c>false</c> switch, <c>"trigger"</c>.</summary>
    public Dictionary<string, object> Parameters = [];

    /// <summary>Clips that others can take the place of, by the names that states know them by, with what plays in them at first.
    /// They are the animator's first clips, in this order.</summary>
    public Dictionary<string, string> Slots = [];
    public LayerRecipe[] Layers = [];

    [JsonIgnore]
    public string Place = "";

    public AnimatorController Build(string name, IReadOnlyList<Clip> clips, Skeleton skeleton)
    {
        ParameterInfo[] parameters =
        [
            .. Parameters.Select(entry =>
                entry.Value switch
                {
                    bool on => new ParameterInfo(entry.Key, ParameterType.Bool, on ? 1 : 0),
                    long whole => new ParameterInfo(entry.Key, ParameterType.Int, whole),
                    double number => new ParameterInfo(entry.Key, ParameterType.Float, (float)number),
                    "trigger" => new ParameterInfo(entry.Key, ParameterType.Trigger, 0),
                    _ => throw Wrong(
                        $"parameter '{entry.Key}' starts with '{entry.Value}': write 0.0, 0, false or \"trigger\""
                    ),
                }
            ),
        ];
        var clipNames = Slots.Keys.Concat(clips.Select(clip => clip.Name)).ToArray();
        var own = clips.Select(clip => clip.Name).ToArray();
        return new AnimatorController(
            name,
            parameters,
            [.. Slots.Values.Select(slot => clips[Find(own, slot, "clip")]), .. clips],
            [.. Layers.Select(BuildLayer)]
        );

        ControllerLayer BuildLayer(LayerRecipe layer)
        {
            var names = layer.States.Keys.ToArray();
            var states = layer
                .States.Select(entry => new AnimatorState(
                    entry.Key,
                    BuildMotion(entry.Value),
                    [.. entry.Value.Next.Select(BuildTransition)]
                )
                {
                    Speed = entry.Value.Speed,
                    SpeedParameter = entry.Value.SpeedBy is { } by ? Parameter(by) : -1,
                    PaceParameter = entry.Value.Pace is { } pace ? Parameter(pace) : -1,
                })
                .ToArray();
            return new ControllerLayer(
                layer.Name,
                states,
                [.. layer.Any.Select(BuildTransition)],
                layer.Start == "" ? 0 : State(layer.Start)
            )
            {
                Weight = layer.Weight,
                Additive = layer.Additive,
                Mask = BuildMask(layer.Bones),
            };

            int State(string state) => Find(names, state, "state");

            Transition BuildTransition(TransitionRecipe transition) =>
                new(
                    State(transition.To),
                    transition.Over,
                    [
                        .. transition
                            .When.Split('&', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                            .Select(Condition),
                    ]
                )
                {
                    ExitTime = transition.After,
                    Offset = transition.Offset,
                    ToSelf = transition.Again,
                    Interruption = transition.Interruption,
                    Or = [.. transition.Or.Select(State)],
                };
        }

        Motion BuildMotion(StateRecipe state)
        {
            if (state.Clip is { } clip)
                return new Motion(Find(clipNames, clip, "clip"));
            if (state.Blend == null)
                return new Motion(-1);
            var by = state.Blend.Split(',', StringSplitOptions.TrimEntries);
            return new Motion(-1)
            {
                Children = [.. state.Clips.Values.Select(child => new Motion(Find(clipNames, child, "clip")))],
                Places =
                [
                    .. state
                        .Clips.Keys.Select(place => place.Split(','))
                        .Select(place => (Number(place[0]), place.Length > 1 ? Number(place[1]) : 0)),
                ],
                BlendX = Parameter(by[0]),
                BlendY = by.Length > 1 ? Parameter(by[1]) : -1,
            };
        }

        TransitionCondition Condition(string text)
        {
            foreach (
                var (sign, kind) in new[]
                {
                    ("!=", ConditionKind.NotEquals),
                    ("=", ConditionKind.Equals),
                    (">", ConditionKind.Greater),
                    ("<", ConditionKind.Less),
                }
            )
                if (text.Split(sign, 2, StringSplitOptions.TrimEntries) is [var left, var right])
                    return new TransitionCondition(Parameter(left), kind, Number(right));
            return text.StartsWith('!')
                ? new TransitionCondition(Parameter(text[1..]), ConditionKind.IfNot, 0)
                : new TransitionCondition(Parameter(text), ConditionKind.If, 0);
        }

        float[] BuildMask(string[] bones)
        {
            if (bones.Length == 0)
                return [];
            var mask = new float[skeleton.Count];
            foreach (var bone in bones)
                mask[Find(skeleton.Names, bone, "bone")] = 1;
            for (var i = 0; i < mask.Length; i++)
                if (skeleton.Bones[i].Parent >= 0 && mask[skeleton.Bones[i].Parent] > 0)
                    mask[i] = 1;
            return mask;
        }

        int Parameter(string parameter) => Find(Parameters.Keys, parameter, "parameter");

        int Find(IEnumerable<string> all, string wanted, string kind)
        {
            var index = all.TakeWhile(other => other != wanted).Count();
            return index < all.Count()
                ? index
                : throw Wrong($"there is no {kind} '{wanted}'.{Nearest.Hint(wanted, all)}");
        }

        float Number(string text) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
                ? number
                : throw Wrong($"'{text}' is not a number");

        ContentException Wrong(string what) => new($"{Place}: animator '{name}': {what}");
    }
}
