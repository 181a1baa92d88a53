namespace Pexa.Common.LocoStateMachine.Conditions;

// Conditions about animations and movements that the state has started.

public struct GetUpFinish : IQuestion<GetUpFinish, GetUpComponent>
{
    public static bool Answer(in GetUpComponent getUp) => getUp.FinishedGettingUp;
}

public struct PullUpWarpCompleted : IQuestion<PullUpWarpCompleted, WarpComponent>
{
    public static bool Answer(in WarpComponent warp) => warp.WarpCompleted;
}

public struct TauntLooped : IQuestion<TauntLooped, CharacterTauntData>
{
    public static bool Answer(in CharacterTauntData taunt) => taunt.TauntLooped;
}

public struct FrameDataCompleted : IQuestion<FrameDataCompleted, FrameDataComponent>
{
    public static bool Answer(in FrameDataComponent attack) => attack.FrameDataComplete;
}

/// <summary>Whether the clip of the first layer has been played to its end, and no other clip is being blended
/// in.</summary>
public struct AnimationLoopIsComplete : IQuestion<AnimationLoopIsComplete, DynamicBuffer<AnimatorControllerLayerProxy>>
{
    public static bool Answer(in DynamicBuffer<AnimatorControllerLayerProxy> layers) =>
        !layers.IsEmpty && layers[0].Rtd is { Source.Time: >= 1, Destination: { Id: -1, Time: 0 } };
}
