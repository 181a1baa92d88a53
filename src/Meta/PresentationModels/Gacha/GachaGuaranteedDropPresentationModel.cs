/*
 * Turns a number of rolls and its target into the fill of a slider, its state and a row of
 * milestones, all derived again from the two numbers at each read.
 */
namespace Pexa.Meta.PresentationModels;

public enum SliderState
{
    Normal,

    /// <summary>The next roll gives the guaranteed hero.</summary>
    Reward,
}

/// <summary>Progress towards the roll that is guaranteed to give a hero.</summary>
public sealed record GachaGuaranteedDropPresentationModel(int CurrentValue, int TargetValue)
{
    public float Progress => (float)CurrentValue / TargetValue;
    /// <summary>
    /// With a target of 10 the state changes at 9, because the tenth roll is the guaranteed one.
    /// </summary>
    public SliderState State => CurrentValue >= TargetValue - 1 ? SliderState.Reward : SliderState.Normal;

    public CommonCollectionModel Milestones =>
        new(Enumerable.Range(0, TargetValue).Select(index => new GachaMilestonePresentationModel(StateOf(index))));

    /// <summary>
    /// The last milestone is "End" whatever the count. A target of 5 with 2 rolls made gives
    /// Active, Active, Inactive, Inactive, End.
    /// </summary>
    string StateOf(int index)
    {
        if (index == TargetValue - 1)
            return "End";
        return index < CurrentValue ? "Active" : "Inactive";
    }
}

public sealed class GachaMilestonePresentationModel(string state) : IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.GachaMilestone;
    public string State { get; set; } = state;
}
