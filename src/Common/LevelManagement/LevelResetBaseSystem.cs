namespace Pexa.Common.LevelManagement;

/// <summary>Resets all entities with <typeparamref name="T"/> to how they are at the start of the level, on
/// request.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<LevelResetSystemGroup>(First = true)]
public abstract class LevelResetBaseSystem<T> : SystemBase
{
    Query _entities = null!;

    protected override void OnCreate()
    {
        Require<LevelResetRequest>();
        Require<GameFlowData>();
        Require<TickRate>();
        _entities = Query<T>();
    }

    protected override void OnUpdate()
    {
        using var found = _entities.Copy();
        foreach (var entity in found)
            if (World.Exists(entity))
                Handle(entity);
    }

    protected abstract void Handle(Entity entity);

    protected NetworkTick Now => World.Singleton<NetworkTime>().ServerTick;
}
