namespace Pexa.Meta.PresentationModels;

public interface IGachaDetailsInfoPresentationModel
{
    ILabelModel? Info { get; }

    /// <summary>Title of the block of text. Only the block's first line has it.</summary>
    ILabelModel? Title { get; }
}

public sealed record GachaDetailsInfoPresentationModel(ILabelModel? Info, ILabelModel? Title)
    : IGachaDetailsInfoPresentationModel,
        IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.GachaDetailsInfo;
}

public sealed class GachaProbabilitiesHeaderPresentationModel : IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.GachaProbabilitiesHeader;
}

public interface IGachaRewardDropGroupHeaderPresentationModel
{
    LabelWithBgModel Text { get; }
}

public sealed record GachaRewardDropGroupHeaderPresentationModel(LabelWithBgModel Text)
    : IGachaRewardDropGroupHeaderPresentationModel,
        IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.GachaRewardDropGroupHeader;
}

/// <summary>The name of a prize, and the colour of its rarity if it has one.</summary>
public sealed record GachaRewardVisual(ILabelModel? Name, Color? Color = null);

public interface IGachaRewardHolderPresentationModel
{
    IPoolablePresentationModel Reward { get; }
    bool IsHighChance { get; }
    bool IsClaimed { get; }
    GachaRewardVisual Visual { get; }
}

public sealed record GachaRewardHolderPresentationModel(
    IPoolablePresentationModel Reward,
    bool IsHighChance,
    bool IsClaimed,
    GachaRewardVisual Visual
) : IGachaRewardHolderPresentationModel, IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.GachaDetailsRewardHolder;
}

public interface IGachaDetailsDropProbabilitesPresentationModel
{
    ILabelModel Title { get; }
}

/// <summary>A titled table of chances. Its type has no template, because the window of
/// odds consists of the elements above.</summary>
public sealed record GachaDetailsDropProbabilitesPresentationModel(ILabelModel Title)
    : IGachaDetailsDropProbabilitesPresentationModel,
        IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.GachaDetailsDropProbabilites;
}
