namespace Pexa.Meta.PresentationModels;

/// <summary>A bar with evenly spaced milestones, for the quests of a week or a season.</summary>
public abstract class BaseQuestProgressModel(
    IReadOnlyStateContainer<Player> container,
    IMediator mediator,
    IItemSizeProvider itemSizeProvider,
    float size
) : IDynamicSizePoolablePresentationModel
{
    public virtual PoolableComponentType Type => PoolableComponentType.QuestProgressCollection;
    protected IMediator Mediator => mediator;
    protected IReadOnlyStateContainer<Player> Container => container;
    protected IItemSizeProvider ItemSizeProvider => itemSizeProvider;

    public virtual float GetSize() => size;

    public abstract string State();
    public abstract float GetPadding();

    /// <summary>At least 1.</summary>
    public abstract int GetElementsCount();
    public abstract IObservable<LabelModel> ProgressCount();
    public abstract IObservable<IProgressBarPresentationModel> ProgressBar();
    public abstract IObservable<CommonCollectionModel> Collection();

    /// <summary>The gap before each milestone with which they fill the strip behind its padding.</summary>
    public float GetSpacing()
    {
        var count = GetElementsCount();
        return (size - GetPadding() - itemSizeProvider.Get(PoolableComponentType.QuestMilestone) * count) / count;
    }
}
