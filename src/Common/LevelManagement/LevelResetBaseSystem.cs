namespace Pexa.Common.LevelManagement;

/// <summary>Puts every entity with <typeparamref name="T"/> back to how the level starts, whenever that is asked
/// for.</summary>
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
