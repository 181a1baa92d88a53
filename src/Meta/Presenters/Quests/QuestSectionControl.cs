namespace Pexa.Meta.Presenters.Quests;

/// <summary>A list's cell that contains several quests.</summary>
public sealed class QuestSectionControl : PoolableBaseControl<IQuestSectionModel>
{
    IPoolableControlsFactory _factory = null!;

    public SceneObject Rows { get; set; } = null!;

    public void SetDependency(IPoolableControlsFactory factory) => _factory = factory;

    protected override void OnModelUpdate(IQuestSectionModel model, CompositeDisposable modelBindings)
    {
        foreach (var quest in model.QuestModels)
            modelBindings.Add(Disposable.Create(_factory.Create(quest, Rows).Release));
    }
}
