using System.Runtime.InteropServices;
using Engine.Entities;

namespace Engine.Animation;

/// <summary>A state that a layer plays: its index (-1 for none), how many times its length has passed, and the priority
/// of the transition that led to it.</summary>
public record struct PlayedState(int Id, float Time, int Priority)
{
    public static PlayedState None => new(-1, 0, 0);
}

/// <summary>All that a layer remembers from one step to the next. If it is restored and advanced again, the result is
/// the same.</summary>
public struct LayerState
{
    public PlayedState Source;
    public PlayedState Destination;

    /// <summary>The running transition: its index in the list of <see cref="TransitionHolder"/>, and the share of it
    /// that has passed.</summary>
    public PlayedState Transition;

    public bool WasInterrupted;
    public float InterruptedTime;

    /// <summary>The state that the running transition belongs to; -1 for a transition from any state.</summary>
    public int TransitionHolder;
    public PlayedState PreviousDestination;

    public static LayerState At(int state) =>
        new()
        {
            Source = new PlayedState(state, 0, 0),
            Destination = PlayedState.None,
            Transition = PlayedState.None,
            TransitionHolder = -1,
            PreviousDestination = PlayedState.None,
        };
}

/// <summary>A layer of an entity's animator, in the order of the controller's layers.</summary>
public struct AnimatorLayer : IBufferElement
{
    public AnimatorController Controller;
    public int LayerIndex;
    public float Weight;
    public LayerState State;
}

/// <summary>The value of a parameter: four bytes that hold a float, a whole number or a bool, depending on the
/// parameter's type.</summary>
[StructLayout(LayoutKind.Explicit)]
public struct ParameterValue
{
    [FieldOffset(0)]
    public float Float;

    [FieldOffset(0)]
    public int Int;

    public bool Bool
    {
        readonly get => Int != 0;
        set => Int = value ? 1 : 0;
    }

    public static implicit operator ParameterValue(float value) => new() { Float = value };

    public static implicit operator ParameterValue(int value) => new() { Int = value };

    public static implicit operator ParameterValue(bool value) => new() { Bool = value };
}

/// <summary>A parameter of an entity's animator, in the order of the controller's parameters.</summary>
public struct AnimatorParameter : IBufferElement
{
    public uint Hash;
    public ParameterType Type;
    public ParameterValue Value;
}

/// <summary>A clip that the animator is playing, with its weight in the pose. Each step fills this buffer
/// anew.</summary>
public struct PlayedClip : IBufferElement
{
    public float Weight;

    /// <summary>Seconds from the clip's start.</summary>
    public float Time;
    public Clip Clip;
    public float LayerWeight;
    public int LayerIndex;
    public uint MotionId;
}

/// <summary>Clips that replace the controller's own. There is an id for each clip of the controller; an empty id keeps
/// the clip.</summary>
public struct ClipOverrides : IComponent, IEnableable
{
    public Hash128[] Clips;
    public IClipSource Source;

    /// <summary>The clip that is played for a clip of the controller.</summary>
    public readonly Clip ClipOf(AnimatorController controller, int index) =>
        Clips != null && index < Clips.Length && !Clips[index].IsEmpty && Source.Find(Clips[index]) is { } other
            ? other
            : controller.Clips[index];
}

public interface IClipSource
{
    Clip? Find(Hash128 id);
}

/// <summary>Sets parameters of an animator by the hash of their names. A name that the animator doesn't have changes
/// nothing.</summary>
public static class AnimatorParameters
{
    public static void SetValue(this DynamicBuffer<AnimatorParameter> parameters, uint hash, ParameterValue value)
    {
        foreach (ref var parameter in parameters)
            if (parameter.Hash == hash)
            {
                parameter.Value = value;
                return;
            }
    }

    /// <summary>Like the method above, but faster, because the controller knows the parameter's index.</summary>
    public static void SetValue(
        this DynamicBuffer<AnimatorParameter> parameters,
        AnimatorController controller,
        uint hash,
        ParameterValue value
    )
    {
        var index = controller.IndexOf(hash);
        if ((uint)index < (uint)parameters.Length && parameters[index].Hash == hash)
            parameters[index].Value = value;
    }

    public static void SetTrigger(this DynamicBuffer<AnimatorParameter> parameters, uint hash) =>
        parameters.SetValue(hash, true);

    /// <summary>Adds an animator to an entity, in its start state.</summary>
    public static void AddAnimator(this World world, Entity entity, AnimatorController controller)
    {
        var layers = world.AddBuffer<AnimatorLayer>(entity);
        world.AddBuffer<AnimatorParameter>(entity);
        world.AddBuffer<PlayedClip>(entity);
        layers = world.Buffer<AnimatorLayer>(entity);
        layers.Clear();
        for (var i = 0; i < controller.Layers.Length; i++)
            layers.Add(
                new AnimatorLayer
                {
                    Controller = controller,
                    LayerIndex = i,
                    Weight = controller.Layers[i].Weight,
                    State = LayerState.At(controller.Layers[i].DefaultState),
                }
            );
        ResetParameters(world.Buffer<AnimatorParameter>(entity), controller);
    }

    /// <summary>Gives all parameters their first values. The layers go on from where they are.</summary>
    public static void ResetParameters(this DynamicBuffer<AnimatorParameter> parameters, AnimatorController controller)
    {
        parameters.Clear();
        foreach (var info in controller.Parameters)
            parameters.Add(
                new AnimatorParameter
                {
                    Hash = info.Hash,
                    Type = info.Type,
                    Value = info.Type == ParameterType.Float ? info.Default : (int)info.Default,
                }
            );
    }
}
