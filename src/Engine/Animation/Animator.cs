/*
 * Runs layered state machines on data buffers and turns the result into bone poses. Step takes the
 * layers in order: Advance moves a layer's state on and may start a transition, then ListClips
 * writes the weighted clips of the new state. Pose takes such a list and samples its clips over
 * one another. State times count rounds of a motion, not seconds, and a Destination.Id below 0
 * means that no transition is running. The layers share one parameter buffer, so a trigger that
 * one layer uses up is gone for the layers after it.
 */
using Engine.Entities;

namespace Engine.Animation;

/// <summary>Advances an animator by a step: starts transitions, moves time on, and lists the clips that make up the
/// pose. All state is in the given data.</summary>
public static class Animator
{
    /// <summary>The least speed of a walk, as a share of its normal speed. It goes on like this even on the
    /// spot.</summary>
    const float SlowestPace = 0.35f;

    public static void Step(
        DynamicBuffer<AnimatorLayer> layers,
        DynamicBuffer<AnimatorParameter> parameters,
        DynamicBuffer<PlayedClip> played,
        float delta,
        ClipOverrides overrides = default
    )
    {
        played.Clear();
        // Taken by reference, because Advance must write the new state into the buffer and not
        // into a copy.
        foreach (ref var layer in layers)
        {
            var rules = layer.Controller.Layers[layer.LayerIndex];
            // Comes before ListClips, so that the list shows the state after this step. A layer
            // without weight is advanced too and keeps its place in time.
            Advance(ref layer.State, layer.Controller, rules, parameters, delta, overrides);
            ListClips(layer, rules, parameters, played, overrides);
        }
    }

    static void Advance(
        ref LayerState now,
        AnimatorController controller,
        ControllerLayer layer,
        DynamicBuffer<AnimatorParameter> parameters,
        float delta,
        ClipOverrides overrides
    )
    {
        // An impossible state would index outside the arrays below, so the layer starts again from
        // its default state.
        if (!IsValid(now, layer))
            now = LayerState.At(layer.DefaultState);
        Move(ref now.Source);
        if (now.Destination.Id >= 0)
        {
            Move(ref now.Destination);
            var running = RunningTransition(now, layer);
            // Duration is in seconds and Time is a share: with a duration of 0.2 and a delta of
            // 0.05, each step adds 0.25. A duration of 0 ends the transition at once.
            now.Transition.Time += running.Duration > 0 ? delta / running.Duration : 1;
            if (now.Transition.Time >= 1)
            {
                // The destination becomes the source along with its time, so its motion goes on
                // without a jump. Clearing Destination is what marks the transition as over.
                now.Source = now.Destination;
                now.Destination = now.Transition = now.PreviousDestination = PlayedState.None;
                now.WasInterrupted = false;
                now.TransitionHolder = -1;
            }
        }
        // Runs after the times have moved, so exit times are compared with the new times, and a
        // new transition can start in the very step that ended the last one.
        StartTransition(ref now, layer, parameters);

        // Adds the rounds that pass in delta: a motion of 2 seconds at speed 1 gains 0.05 in 0.1
        // seconds. Time isn't wrapped here, so it keeps counting rounds. A motion without length
        // is put at 1, as if played once.
        void Move(ref PlayedState state)
        {
            var rule = layer.States[state.Id];
            var (length, ground) = Measure(rule.Motion, controller, parameters, overrides);
            var speed = rule.Speed * (rule.SpeedParameter >= 0 ? parameters[rule.SpeedParameter].Value.Float : 1);
            // Metres per second divided by metres per round gives rounds per second: a pace of 3
            // with 1.5 metres of ground makes 2. SlowestPace is divided by the length to get the
            // same unit. The state's own speed plays no part here.
            if (rule.PaceParameter >= 0 && ground > 0)
                state.Time +=
                    delta * Math.Max(parameters[rule.PaceParameter].Value.Float / ground, SlowestPace / length);
            else if (length > 0)
                state.Time += delta * speed / length;
            else
                state.Time = 1;
        }
    }

    /// <summary>Tells whether the state is possible in the layer. One that came over the network may not be.</summary>
    static bool IsValid(in LayerState now, ControllerLayer layer)
    {
        var states = layer.States.Length;
        // These three may be negative for none, so only their upper end is checked. The source
        // must exist, and the cast to uint rejects negative indexes as well.
        var highest = Math.Max(now.Destination.Id, Math.Max(now.PreviousDestination.Id, now.TransitionHolder));
        if ((uint)now.Source.Id >= (uint)states || highest >= states)
            return false;
        // Must follow the check above, because TransitionsOfHolder uses the holder as an index.
        // Transition.Id is only read while there is a destination, so without one it doesn't
        // matter.
        return now.Destination.Id < 0 || (uint)now.Transition.Id < (uint)TransitionsOfHolder(now, layer).Length;
    }

    /// <summary>
    /// A transition's index means nothing without its holder, as each state and FromAny have their
    /// own list.
    /// </summary>
    static Transition[] TransitionsOfHolder(in LayerState now, ControllerLayer layer) =>
        now.TransitionHolder < 0 ? layer.FromAny : layer.States[now.TransitionHolder].Transitions;

    static Transition RunningTransition(in LayerState now, ControllerLayer layer) =>
        TransitionsOfHolder(now, layer)[now.Transition.Id];

    /// <summary>Starts the first transition whose conditions hold. Those from any state come first, then those of the
    /// playing state. During a transition, those of its destination follow, if it allows that.</summary>
    static void StartTransition(ref LayerState now, ControllerLayer layer, DynamicBuffer<AnimatorParameter> parameters)
    {
        // With no transition running, the playing state is the source, so its transitions are
        // allowed. Otherwise the running transition decides, and None keeps even those from any
        // state out.
        var allowed = now.Destination.Id < 0 ? Interruption.Source : RunningTransition(now, layer).Interruption;
        if (allowed == Interruption.None)
            return;
        if (TryFromAny(ref now, layer.FromAny, parameters))
            return;
        // A transition from any state leads to where the layer belongs now. The state being left must not lead back.
        if (now.Destination.Id >= 0 && now.TransitionHolder < 0)
            return;
        if (
            allowed is Interruption.Source or Interruption.Both
            && TryFromState(ref now, layer.States[now.Source.Id].Transitions, now.Source.Id, now.Source, parameters)
        )
            return;
        if (now.Destination.Id >= 0 && allowed is Interruption.Destination or Interruption.Both)
            TryFromState(
                ref now,
                layer.States[now.Destination.Id].Transitions,
                now.Destination.Id,
                now.Destination,
                parameters
            );
    }

    static bool TryFromAny(ref LayerState now, Transition[] transitions, DynamicBuffer<AnimatorParameter> parameters)
    {
        // During a transition, the layer counts as being in the destination already.
        var playing = now.Destination.Id >= 0 ? now.Destination.Id : now.Source.Id;
        for (var i = 0; i < transitions.Length; i++)
        {
            var transition = transitions[i];
            if (
                transition.ExitTime >= 0 && now.Source.Time < transition.ExitTime
                || !Holds(transition.Conditions, parameters)
            )
                continue;
            // The first match ends the search even if the layer stays where it is. If state 2 is
            // playing and entries to 2 and then 3 hold, 3 isn't tried. The result is false, as
            // nothing was started.
            if (transition.To == playing && !transition.ToSelf || transition.Or.AsSpan().Contains(playing))
                return false;
            Begin(ref now, transition, i, -1, parameters);
            return true;
        }
        return false;
    }

    static bool TryFromState(
        ref LayerState now,
        Transition[] transitions,
        int holder,
        PlayedState from,
        DynamicBuffer<AnimatorParameter> parameters
    )
    {
        var playing = now.Destination.Id >= 0 ? now.Destination.Id : now.Source.Id;
        for (var i = 0; i < transitions.Length; i++)
        {
            var transition = transitions[i];
            // Unlike in TryFromAny, a transition to the playing state is passed over and the
            // search goes on.
            if (transition.To == playing && !transition.ToSelf)
                continue;
            // The running transition must not interrupt itself, or it would restart in each step
            // while its conditions hold. This matters for those with ToSelf; the check above skips
            // the others.
            if (now.Destination.Id >= 0 && now.TransitionHolder == holder && now.Transition.Id == i)
                continue;
            // Compares the time of the state that holds the transition. As that time isn't
            // wrapped, an exit time of 0.9 stays met in later rounds of a loop.
            if (transition.ExitTime >= 0 && from.Time < transition.ExitTime)
                continue;
            if (!Holds(transition.Conditions, parameters))
                continue;
            Begin(ref now, transition, i, holder, parameters);
            return true;
        }
        return false;
    }

    /// <summary>
    /// Call this only once the conditions hold, since it uses up their triggers. It sets
    /// Destination, Transition and TransitionHolder together, because each is read by means of the
    /// others.
    /// </summary>
    static void Begin(
        ref LayerState now,
        Transition transition,
        int index,
        int holder,
        DynamicBuffer<AnimatorParameter> parameters
    )
    {
        foreach (var condition in transition.Conditions)
            if (parameters[condition.Parameter].Type == ParameterType.Trigger)
                parameters[condition.Parameter].Value = 0;
        // The source stays and the old destination is kept with the share it had reached. Advance
        // no longer moves that one's time, so it stands still while it fades. Another interruption
        // replaces it, so a layer blends three states at most.
        if (now.Destination.Id >= 0)
        {
            now.WasInterrupted = true;
            now.InterruptedTime = now.Transition.Time;
            now.PreviousDestination = now.Destination;
        }
        // Offset is a share of the motion's length: 0.5 starts the destination halfway through.
        now.Destination = new PlayedState(transition.To, transition.Offset, index);
        now.Transition = new PlayedState(index, 0, index);
        now.TransitionHolder = holder;
    }

    /// <summary>
    /// All conditions must hold. An empty list holds too, which leaves the decision to the exit
    /// time, if there is one.
    /// </summary>
    static bool Holds(TransitionCondition[] conditions, DynamicBuffer<AnimatorParameter> parameters)
    {
        foreach (var condition in conditions)
        {
            var parameter = parameters[condition.Parameter];
            // The value's bytes are shared by a float and an int, so the type decides how to read
            // them.
            var value = parameter.Type == ParameterType.Float ? parameter.Value.Float : parameter.Value.Int;
            var holds = condition.Kind switch
            {
                ConditionKind.If => parameter.Value.Bool,
                ConditionKind.IfNot => !parameter.Value.Bool,
                ConditionKind.Greater => value > condition.Value,
                ConditionKind.Less => value < condition.Value,
                ConditionKind.Equals => value == condition.Value,
                _ => value != condition.Value,
            };
            if (!holds)
                return false;
        }
        return true;
    }

    /// <summary>Lists the clips that a layer plays, each with its weight. During a transition, that is several states'
    /// clips.</summary>
    static void ListClips(
        in AnimatorLayer layer,
        ControllerLayer rules,
        DynamicBuffer<AnimatorParameter> parameters,
        DynamicBuffer<PlayedClip> played,
        ClipOverrides overrides
    )
    {
        if (layer.Weight <= 0)
            return;
        var now = layer.State;
        var arriving = now.Destination.Id >= 0 ? Smooth(now.Transition.Time) : 0;
        var leaving = 1f;
        // The weights add up to 1. If the first transition was interrupted at 0.5 and the new one
        // is at 0.5, the previous destination gets 0.25, the source 0.25 and the new destination
        // 0.5. When arriving is 0, the first interruption leaves the blend as it was, so nothing
        // jumps.
        if (now.WasInterrupted && now.PreviousDestination.Id >= 0 && now.Destination.Id >= 0)
        {
            var previous = Smooth(now.InterruptedTime);
            Add(layer, rules, now.PreviousDestination, previous * (1 - arriving), parameters, played, overrides);
            leaving -= previous;
        }
        Add(layer, rules, now.Source, leaving * (1 - arriving), parameters, played, overrides);
        if (now.Destination.Id >= 0)
            Add(layer, rules, now.Destination, arriving, parameters, played, overrides);
    }

    /// <summary>
    /// Eases in and out: 0.25 gives about 0.16, 0.5 gives 0.5, and the slope is 0 at both ends.
    /// </summary>
    static float Smooth(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }

    static void Add(
        in AnimatorLayer layer,
        ControllerLayer rules,
        PlayedState state,
        float weight,
        DynamicBuffer<AnimatorParameter> parameters,
        DynamicBuffer<PlayedClip> played,
        ClipOverrides overrides
    )
    {
        if (weight <= 0)
            return;
        // Holds up to 16 clips for a state; CollectClips leaves out those beyond that.
        Span<(int clip, float weight)> clips = stackalloc (int, float)[16];
        var count = 0;
        CollectClips(rules.States[state.Id].Motion, weight, parameters, clips, ref count);
        for (var i = 0; i < count; i++)
        {
            var clip = overrides.ClipOf(layer.Controller, clips[i].clip);
            // All clips of a blend get the same share of their own length, so they stay in step
            // even if their lengths differ. A time of 2.25 is 0.5 seconds into a looping clip of 2
            // seconds, while a clip that doesn't loop stays at its end.
            played.Add(
                new PlayedClip
                {
                    Weight = clips[i].weight,
                    Time = clip.Loop
                        ? (state.Time - MathF.Floor(state.Time)) * clip.Length
                        : Math.Clamp(state.Time, 0, 1) * clip.Length,
                    Clip = clip,
                    LayerWeight = layer.Weight,
                    LayerIndex = layer.LayerIndex,
                    MotionId = rules.States[state.Id].Hash,
                }
            );
        }
    }

    /// <summary>Collects the clips of a motion. A blend shares the weight among its children.</summary>
    static void CollectClips(
        Motion motion,
        float weight,
        DynamicBuffer<AnimatorParameter> parameters,
        Span<(int, float)> clips,
        ref int count
    )
    {
        if (weight < 0.001f)
            return;
        if (motion.Children.Length == 0)
        {
            if (motion.Clip >= 0 && count < clips.Length)
                clips[count++] = (motion.Clip, weight);
            return;
        }
        Span<float> shares = stackalloc float[motion.Children.Length];
        Shares(motion, parameters, shares);
        // Weights multiply on the way down: a share of 0.4 in a blend that has 0.5 gives 0.2.
        for (var i = 0; i < shares.Length; i++)
            CollectClips(motion.Children[i], weight * shares[i], parameters, clips, ref count);
    }

    /// <summary>Computes how much each child of a blend counts. With one parameter, these are the two children on
    /// either side of its value; with two parameters, nearer children count more.</summary>
    static void Shares(Motion motion, DynamicBuffer<AnimatorParameter> parameters, Span<float> shares)
    {
        var x = motion.BlendX >= 0 ? parameters[motion.BlendX].Value.Float : 0;
        var points = motion.Points;
        // Needs points in rising order of x, and shares that come in as zeros, because only one or
        // two are written. With points 0, 2 and 6, a value of 3 gives shares 0, 0.75 and 0.25.
        // Beyond either end, the last child on that side counts fully.
        if (motion.BlendY < 0)
        {
            var upper = 0;
            while (upper < points.Length && points[upper].x < x)
                upper++;
            if (upper == 0)
                shares[0] = 1;
            else if (upper == points.Length)
                shares[^1] = 1;
            else
            {
                var t = (x - points[upper - 1].x) / (points[upper].x - points[upper - 1].x);
                shares[upper - 1] = 1 - t;
                shares[upper] = t;
            }
            return;
        }
        var y = parameters[motion.BlendY].Value.Float;
        var sum = 0f;
        for (var i = 0; i < shares.Length; i++)
        {
            var share = 1f;
            for (var j = 0; j < shares.Length; j++)
            {
                if (j == i)
                    continue;
                var dx = points[j].x - points[i].x;
                var dy = points[j].y - points[i].y;
                // How far the value lies on the way from point i to point j: 0 at i, 1 at j. The
                // neighbour that lowers the share most decides. The lower limit avoids a division
                // by zero when two points coincide.
                var along = ((x - points[i].x) * dx + (y - points[i].y) * dy) / Math.Max(dx * dx + dy * dy, 1e-6f);
                share = Math.Min(share, Math.Clamp(1 - along, 0, 1));
            }
            shares[i] = share;
            sum += share;
        }
        // The raw shares needn't add up to 1, so they are scaled. If all are 0, the first child
        // counts fully.
        for (var i = 0; i < shares.Length; i++)
            shares[i] =
                sum > 0 ? shares[i] / sum
                : i == 0 ? 1
                : 0;
    }

    /// <summary>Returns the seconds that a round of the motion takes, and the metres that the feet cover in
    /// it.</summary>
    static (float length, float ground) Measure(
        Motion motion,
        AnimatorController controller,
        DynamicBuffer<AnimatorParameter> parameters,
        in ClipOverrides overrides
    )
    {
        if (motion.Children.Length == 0)
        {
            if (motion.Clip < 0)
                return default;
            var clip = overrides.ClipOf(controller, motion.Clip);
            // A motion speed of 2 halves the length, but the feet still cover the same ground in a
            // round.
            return (clip.Length / Math.Max(motion.Speed, 1e-4f), clip.Ground);
        }
        Span<float> shares = stackalloc float[motion.Children.Length];
        // The same shares weigh the clips in CollectClips, so the timing fits the blend. Half of 1
        // second and 1.4 metres with half of 0.6 seconds and 2.4 metres gives 0.8 seconds and 1.9
        // metres.
        Shares(motion, parameters, shares);
        var length = 0f;
        var ground = 0f;
        for (var i = 0; i < shares.Length; i++)
        {
            if (shares[i] <= 0)
                continue;
            var child = Measure(motion.Children[i], controller, parameters, overrides);
            length += shares[i] * child.length;
            ground += shares[i] * child.ground;
        }
        return (length, ground);
    }

    /// <summary>Blends the listed clips to a pose, which holds a difference from the rest pose for each bone.</summary>
    public static void Pose(ReadOnlySpan<PlayedClip> played, AnimatorController controller, Span<BonePose> pose)
    {
        pose.Fill(BonePose.Identity);
        // The clips of a layer must stand together, as Step lists them. The inner loop moves start
        // on to the next layer.
        for (var start = 0; start < played.Length; )
        {
            var layer = controller.Layers[played[start].LayerIndex];
            var end = start;
            var totalWeight = 0f;
            for (; end < played.Length && played[end].LayerIndex == played[start].LayerIndex; end++)
                totalWeight += played[end].Weight;
            for (var sum = 0f; start < end; start++)
            {
                ref readonly var clip = ref played[start];
                sum += clip.Weight;
                // Clips are blended one after the other, so a later one reduces the earlier ones. This share makes up
                // for it: in the end, each clip counts by its own weight, and the layers below by the rest.
                var share = clip.Weight * clip.LayerWeight;
                // With weights 0.25 and 0.75 in a layer of weight 0.5, the shares are 0.2 and
                // 0.375. The second leaves 0.625 of what was there, so the first ends at 0.125 and
                // the layers below at 0.5. Additive clips don't reduce earlier ones, so they need
                // no correction.
                if (!layer.Additive)
                    share /= Math.Max(1 - clip.LayerWeight * (totalWeight - sum), 1e-6f);
                clip.Clip.Sample(clip.Time, share, pose, layer.Mask, layer.Additive);
            }
        }
    }
}
