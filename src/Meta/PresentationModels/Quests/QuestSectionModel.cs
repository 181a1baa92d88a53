namespace Pexa.Meta.PresentationModels;

/// <summary>A row of a list, with up to <see cref="QuestSectionModel.MAX_QUESTS"/> quests side by side.</summary>
public interface IQuestSectionModel : IPoolablePresentationModel
{
    PoolableComponentType IPoolablePresentationModel.Type => PoolableComponentType.QuestSection;
    IReadOnlyList<IPoolablePresentationModel> QuestModels { get; }
    bool IsFull { get; }
}

public sealed class QuestSectionModel : IQuestSectionModel
{
    public const int MAX_QUESTS = 2;

    readonly List<IPoolablePresentationModel> _quests = [];

    public IReadOnlyList<IPoolablePresentationModel> QuestModels => _quests;
    public bool IsFull => _quests.Count >= MAX_QUESTS;

    /// <returns>False if the row is full.</returns>
    public bool Add(IPoolablePresentationModel quest)
    {
        if (IsFull)
            return false;
        _quests.Add(quest);
        return true;
    }
}
