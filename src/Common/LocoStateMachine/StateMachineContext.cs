namespace Pexa.Common.LocoStateMachine;

/// <summary>Data that actions may use besides the components of their own entity. Changes to other entities, and to
/// which components an entity has, must go through the command buffer, which is applied after all machines of the
/// tick.</summary>
public ref struct StateMachineContext
{
    public ref readonly WorldContext WorldContext;
    public ref readonly Singletons Singletons;

    /// <summary>Commands are applied in the order of their sort key, so the result doesn't depend on who recorded
    /// first.</summary>
    public CommandBuffer CommandBuffer;

    /// <summary>The entity whose machine is running.</summary>
    public Entity TargetEntity;
    public DynamicBuffer<ViewLocoSlot> Slots;

    /// <summary>Logs a message about the entity.</summary>
    public readonly void Tell(string what) => WorldContext.LargeLog($"{TargetEntity} {what}");
}

/// <summary>The singletons that machines and attacks need. They are read once for all machines of a tick.</summary>
public struct Singletons
{
    public SkinImpactEffectsStorage SkinImpactEffectsStorage;
    public HitStopPresetStorageSingleton HitStopPresetStorageSingleton;
    public ShakePresetStorageSingleton ShakePresetStorageSingleton;
    public TrickSeriesTableSingletonStorage TrickSeries;
    public CustomClashesTableSingletonStorage CustomClashesTable;
    public ItemCommonDataTable ItemTable;
    public ConstantSingleton Constants;

    /// <summary>Settings for teams; the default value in a world without teams.</summary>
    public CoopSettings CoopSettings;
    public TargetSelectionPresetSingleton TargetSelectionPresetSingleton;
    public KillScoreSettings KillScoreSettings;
    public Entity LevelEntity;

    /// <summary>Reads the singletons that exist in the world; the others keep their default values.</summary>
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
