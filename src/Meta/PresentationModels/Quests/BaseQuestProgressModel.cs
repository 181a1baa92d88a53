namespace Pexa.Meta.PresentationModels;

/// <summary>A progress bar with evenly spaced milestones, for weekly and season quests.</summary>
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

    /// <summary>The number of milestones, at least 1.</summary>
    public abstract int GetElementsCount();
    public abstract IObservable<LabelModel> ProgressCount();
    public abstract IObservable<IProgressBarPresentationModel> ProgressBar();
    public abstract IObservable<CommonCollectionModel> Collection();

    /// <summary>
    /// The gap in front of each milestone, chosen so that the milestones fill the bar behind its padding.
    /// </summary>
    public float GetSpacing()
    {
        var count = GetElementsCount();
        return (size - GetPadding() - itemSizeProvider.Get(PoolableComponentType.QuestMilestone) * count) / count;
    }
}
