/*
 * Wraps a customization element with a caption and an optional counter so that it can be shown as
 * a reward. The wrapper has no Dispose, so whoever created the element remains responsible for
 * disposing it.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>Shows a customization element as a reward, with a caption.</summary>
public interface IRewardCustomizationElementPresentationModel : IPoolablePresentationModel
{
    LabelModel BottomLabel { get; }
    LabelModel? CounterLabel { get; }
    ICustomizationElementPresentationModel CustomizationElement { get; }
}

public sealed class RewardCustomizationElementPresentationModel(
    ICustomizationElementPresentationModel element,
    string captionAlias,
    string? counter = null
) : IRewardCustomizationElementPresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.CustomizationElementReward;
    public LabelModel BottomLabel { get; } = LabelModel.Alias(captionAlias);
    /// <summary>
    /// Null or empty text gives no label at all. Other text is shown literally, unlike the caption,
    /// which is passed as an alias.
    /// </summary>
    public LabelModel? CounterLabel { get; } = string.IsNullOrEmpty(counter) ? null : LabelModel.Literal(counter);
    public ICustomizationElementPresentationModel CustomizationElement => element;
}
