/*
 * Carries a tooltip's content, already in the form of label and collection models, to the
 * presenter that shows it. Each concrete data class reports its own fixed TooltipType, which tells
 * the kinds of content apart. TooltipPresenterFactory passes the data straight to the injected
 * factory and keeps nothing itself.
 */
using Kestro.UI.Base;

namespace Pexa.Meta.PresentationModels;

public enum TooltipType
{
    Description,
    QuestMilestoneReward,
}

public enum DescriptionTooltipSizeType
{
    Small,
    Medium,
    Large,
}

/// <summary>The offsets of a tooltip, one for each side of its trigger on which it can appear.</summary>
public sealed class TooltipPositionOffset
{
    public Vector3 LeftOffset;
    public Vector3 RightOffset;
    public Vector3 TopOffset;
    public Vector3 BottomOffset;
}

public abstract class TooltipData : TooltipDataCommon
{
    /// <summary>
    /// Runs after the base constructor, so 0.1 replaces whatever that left in the inherited offset,
    /// for both kinds of data.
    /// </summary>
    protected TooltipData() => offset = 0.1f;

    /// <summary>The offset from the trigger.</summary>
    public TooltipPositionOffset? AlignmentOffset { get; set; }
    public abstract TooltipType TooltipType { get; }
}

/// <summary>
/// Only the header may be null. Both labels and the size are fixed at construction, since they have
/// getters alone.
/// </summary>
public sealed class DescriptionTooltipData(ILabelModel? header, ILabelModel text, DescriptionTooltipSizeType sizeType)
    : TooltipData
{
    public override TooltipType TooltipType => TooltipType.Description;
    public ILabelModel? HeaderLabelModel => header;
    public ILabelModel TextLabelModel => text;
    public DescriptionTooltipSizeType SizeType => sizeType;
}

public sealed class QuestMilestoneTooltipData(CommonCollectionModel collection, LabelModel? header) : TooltipData
{
    public override TooltipType TooltipType => TooltipType.QuestMilestoneReward;
    public CommonCollectionModel Collection => collection;
    public LabelModel? Header => header;
}

public sealed class TooltipPresenterFactory(IFactory<TooltipData, TooltipPresenterCommon<TooltipData>> factory)
    : ITooltipPresenterFactory<TooltipData>
{
    public TooltipPresenterCommon<TooltipData> Create(TooltipData data) => factory.Create(data);
}
