namespace Pexa.Common.Character.Systems;

/// <summary>Finds the players that take part and have no character, and a place for each.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<PlayerCreationSystem>]
[Before<PredictedGroup>]
public sealed class CreateCharacterForPlayersWithoutThemSystem : SystemBase
{
    Query _players = null!;

    protected override void OnCreate()
    {
        Require<BaseCharacterLink>();
        Require<RespawnSystemPreset>();
        Require<LevelMapLoaded>(); // a place chosen in the scene between two rounds would be wrong in the next level
        Require<CreateCharacterForPlayersWithoutThem>();
        _players = PlayerAspect.Query(World).All<PlayerInfoReceived>();
        World.Create(new SpawnerData());
    }

    protected override void OnUpdate()
    {
        var points = World.Singleton<RespawnSystemPreset>().SpawnPointSet.RespawnPoints;
        var template = World.Singleton<BaseCharacterLink>().CoreBaseCharacter;
        ref var cursor = ref World.Singleton<SpawnerData>();
        using var commands = World.NewCommands();
        foreach (var row in _players)
        {
            var player = new PlayerAspect(row);
            if (player.DroppedTag.IsDropped || World.Has<CharacterTag>(player.CharacterLink.CharacterEntity))
                continue;
            var point = Next(points, ref cursor);
            commands.Create(
                new CharacterCreateRequest
                {
                    OwnerNetworkId = player.Owner.NetworkId,
                    Identity = player.Identity.ID,
                    SpawnPoint = point,
                    Player = player.Entity,
                    IsBot = player.IsBot,
                    Template = template,
                }
            );
            SendPosition(World, commands, player.Entity, point);
        }
        commands.Playback();
        Query<CreateCharacterForPlayersWithoutThem>().DestroyAll();
    }

    static SpawnPoint Next(SpawnPoint[] points, ref SpawnerData cursor)
    {
        if (cursor.LastSpawnPointIndex >= points.Length)
            cursor.LastSpawnPointIndex = 0;
        return points[cursor.LastSpawnPointIndex++];
    }

    /// <summary>Tells the player's client where its character will be; bots and local players have none.</summary>
    public static void SendPosition(World world, CommandBuffer commands, Entity player, in SpawnPoint point)
    {
        if (!world.TryGet(player, out ConnectionLink link) || !link.IsConnected(world))
            return;
        var message = commands.Create(new RespawnPositionRPC { Position = point.Position, Rotation = point.Rotation });
        commands.Add(message, new SendRpcRequest { TargetConnection = link.ConnectionEntity });
    }
}
