namespace Pexa.Common.RPC.Cheats;

/// <summary>Handles the cheats that change the match. Cheats refer to a player by the number of the player's
/// <see cref="Identity"/>, which all clients know. If the player or character doesn't exist, a cheat does
/// nothing.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[Before<BotSpawnSystem>, Before<PredictedGroup>]
public sealed partial class MatchCheatSystem : CheatReaderSystem
{
    /// <summary>Maximum number of players including bots, twice that of a full match.</summary>
    public const int MaxPlayers = 24;

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<GameFlowData>();
    }

    protected override void ReadAll()
    {
        ReadRoundCheats();
        ReadHeroCheats();
        ReadLevelCheats();
        ReadBotCheats();
    }

    NetworkTick Now => World.Singleton<NetworkTime>().ServerTick;

    /// <summary>Returns all players in the order in which they joined.</summary>
    List<Entity> Players()
    {
        var players = new List<Entity>();
        foreach (var row in World.Query<PlayerTag, Identity>())
            players.Add(row.Entity);
        players.Sort((a, b) => IdOf(a).CompareTo(IdOf(b)));
        return players;
    }

    int IdOf(Entity player) => World.Get<Identity>(player).ID;

    Entity PlayerWith(uint id) => Players().Find(player => IdOf(player) == id);

    /// <summary>Returns the player's character in the level, or null.</summary>
    Entity CharacterOf(Entity player) =>
        World.TryGet(player, out CharacterLink link) && World.Has<CharacterTag>(link.CharacterEntity)
            ? link.CharacterEntity
            : Entity.Null;

    Entity PlayerOf(Entity character) => World.TryGet(character, out PlayerLink link) ? link.PlayerEntity : Entity.Null;

    void ReadLevelCheats()
    {
        Read<LevelResetRpcRequest>(_ => World.Create(new LevelResetRequest()));
        Read<CollectablesResetRpcRequest>(_ =>
            ForEach<CollectablesDispenserState>(coin =>
                LevelResetSystemsHelper.HandleCollectablesReset(World, coin, Now)
            )
        );
        Read<ItemDispenserResetRpcRequest>(_ =>
            ForEach<ItemDispenserState>(stand => LevelResetSystemsHelper.HandleItemDispenserReset(World, stand, Now))
        );
        Read<DispenserManagerResetRpcRequest>(_ =>
            ForEach<ItemDispenserQueueManager>(queue =>
                LevelResetSystemsHelper.HandleDispenserManagerReset(World, queue)
            )
        );
    }

    void ReadBotCheats()
    {
        Read<SetBotRatingRpcRequest>(cheat => World.SetSingleton(new RoomSkillRating { Value = cheat.Rating }));
        Read<DisableBotsRpc>(cheat =>
        {
            Query<BotsEnabled>().DestroyAll();
            if (!cheat.Disabled)
                World.Create(new BotsEnabled());
        });
        Read<SpawnBotRpcRequest>(cheat =>
        {
            var room = MaxPlayers - Players().Count - Query<BotSpawnRequest>().Count;
            for (var i = 0; i < Math.Min(cheat.BotCount, room); i++)
                World.Create(new BotSpawnRequest { ReadyToPlay = true });
        });
    }

    void ForEach<T>(Action<Entity> action)
    {
        using var found = Query<T>().Copy();
        foreach (var entity in found)
            if (World.Exists(entity))
                action(entity);
    }
}
