namespace Pexa.Common.LocoStateMachine;

/// <summary>What an action works with besides the components of its own entity. Other entities, and which components an
/// entity has, change only through the command buffer, after all machines of the tick.</summary>
public ref struct StateMachineContext
{
    public ref readonly WorldContext WorldContext;
    public ref readonly Singletons Singletons;

    /// <summary>Played back in the order of its sort key, so a result does not depend on who recorded first.</summary>
    public CommandBuffer CommandBuffer;

    /// <summary>The entity whose machine runs.</summary>
    public Entity TargetEntity;
    public DynamicBuffer<ViewLocoSlot> Slots;

    /// <summary>Logs what happened to the entity.</summary>
    public readonly void Tell(string what) => WorldContext.LargeLog($"{TargetEntity} {what}");
}

/// <summary>The rules of the world, read once for all machines of a tick.</summary>
public struct Singletons
{
    public SkinImpactEffectsStorage SkinImpactEffectsStorage;
    public HitStopPresetStorageSingleton HitStopPresetStorageSingleton;
    public ShakePresetStorageSingleton ShakePresetStorageSingleton;
    public TrickSeriesTableSingletonStorage TrickSeries;
    public CustomClashesTableSingletonStorage CustomClashesTable;
    public ItemCommonDataTable ItemTable;
    public ConstantSingleton Constants;

    /// <summary>Zero in a world without teams.</summary>
    public CoopSettings CoopSettings;
    public TargetSelectionPresetSingleton TargetSelectionPresetSingleton;
    public KillScoreSettings KillScoreSettings;
    public Entity LevelEntity;

    /// <summary>What of it the world has.</summary>
    public static Singletons Of(World world)
    {
        var all = new Singletons
        {
            LevelEntity = world.TrySingleton(out LoadLevelSystemData level) ? level.SceneEntity : Entity.Null,
        };
        world.TrySingleton(out all.SkinImpactEffectsStorage);
        world.TrySingleton(out all.HitStopPresetStorageSingleton);
        world.TrySingleton(out all.ShakePresetStorageSingleton);
        world.TrySingleton(out all.TrickSeries);
        world.TrySingleton(out all.CustomClashesTable);
        world.TrySingleton(out all.ItemTable);
        world.TrySingleton(out all.Constants);
        world.TrySingleton(out all.CoopSettings);
        world.TrySingleton(out all.TargetSelectionPresetSingleton);
        world.TrySingleton(out all.KillScoreSettings);
        return all;
    }
}
