using System.Globalization;
using Engine.Content;
using Newtonsoft.Json;

namespace Engine.Animation;

/// <summary>An animator as its author writes it. Conditions are short texts such as <c>"Jump"</c>, <c>"!Grounded"</c>
/// or <c>"Speed &gt; 2"</c>. Several are joined by <c>&amp;</c>.</summary>
public sealed class ControllerRecipe
{
    public sealed class LayerRecipe
    {
        public string Name = "Base";
        public float Weight = 1;
        public bool Additive;

        /// <summary>The bones that the layer moves, along with all below them; empty for the whole body.</summary>
        public string[] Bones = [];
        public string Start = "";
        public Dictionary<string, StateRecipe> States = [];

        /// <summary>Transitions that are possible from any state. The first one whose conditions hold
        /// decides.</summary>
        public TransitionRecipe[] Any = [];
    }

    public sealed class StateRecipe
    {
        /// <summary>The clip that the state plays, if it isn't a blend.</summary>
        public string? Clip;

        /// <summary>The parameter that blends the clips, or two separated by a comma.</summary>
        public string? Blend;

        /// <summary>The clips of a blend, by the parameter values at which they count fully: <c>"0"</c> or
        /// <c>"0,1"</c>.</summary>
        public Dictionary<string, string> Clips = [];
        public float Speed = 1;

        /// <summary>A parameter that multiplies the speed.</summary>
        public string? SpeedBy;

        /// <summary>A parameter with a speed in metres per second. The clip is played so fast that the feet keep up
        /// with it.</summary>
        public string? Pace;
        public TransitionRecipe[] Next = [];
    }

    public sealed class TransitionRecipe
    {
        public string To = "";
        public string When = "";
        public float Over = 0.12f;

        /// <summary>The share of the state's length that must have passed; below 0 for any time.</summary>
        public float After = -1;
        public float Offset;
        public bool Again;

        /// <summary>For a transition from any state: other states that also fit. While one of them is playing, the
        /// layer stays in it.</summary>
        public string[] Or = [];
        public Interruption Interruption = Interruption.Both;
    }

    /// <summary>Parameters with their start values: <c>0.0</c> for a float, <c>0</c> for a whole number, <c>false</c>
    /// for a switch, or <c>"trigger"</c>.</summary>
    public Dictionary<string, object> Parameters = [];

    /// <summary>Clips that can be replaced. States refer to them by these names; the values are the clips that play
    /// unless they are replaced. They are the animator's first clips, in this order.</summary>
    public Dictionary<string, string> Slots = [];
    public LayerRecipe[] Layers = [];

    /// <summary>The file that the animator was read from.</summary>
    [JsonIgnore]
    public string File = "";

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
                    _ => throw Error(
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
                Points =
                [
                    .. state
                        .Clips.Keys.Select(point => point.Split(','))
                        .Select(point => (Number(point[0]), point.Length > 1 ? Number(point[1]) : 0)),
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
                : throw Error($"there is no {kind} '{wanted}'.{Nearest.Hint(wanted, all)}");
        }

        float Number(string text) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
                ? number
                : throw Error($"'{text}' is not a number");

        ContentException Error(string message) => new($"{File}: animator '{name}': {message}");
    }
}
