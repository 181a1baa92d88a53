namespace Pexa.Common.Character.Systems;

/// <summary>Requests a character, with a spawn point, for each player who takes part and has none. Each player has a
/// spawn point of their own, so whoever gets a new character in the same level comes back where they started,
/// unless they may stay where they stand.</summary>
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
        // Otherwise the spawn point could be one of the scene between two rounds, which is wrong in the next level.
        Require<LevelMapLoaded>();
        Require<CreateCharacterForPlayersWithoutThem>();
        _players = PlayerAspect.Query(World).All<PlayerInfoReceived>();
        World.Create(new SpawnerData());
    }

    protected override void OnUpdate()
    {
        var points = World.Singleton<RespawnSystemPreset>().SpawnPointSet.RespawnPoints;
        var template = World.Singleton<BaseCharacterLink>().CoreBaseCharacter;
        ref var spawner = ref World.Singleton<SpawnerData>();
        using var commands = World.NewCommands();
        foreach (var row in _players)
        {
            var player = new PlayerAspect(row);
            if (player.DroppedTag.IsDropped || World.Has<CharacterTag>(player.CharacterLink.CharacterEntity))
                continue;
            ref var place = ref World.Get<StartingPlace>(player.Entity);
            if (place.Points != points)
                place = new StartingPlace { Points = points, Index = Next(points, ref spawner) };
            var point = place.Standing ?? points[place.Index];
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
            // Nobody who stays where they are has to hear of it, and their camera is not to move.
            if (place.Standing == null)
                SendPosition(World, commands, player.Entity, point);
            place.Standing = null;
        }
        commands.Playback();
        Query<CreateCharacterForPlayersWithoutThem>().DestroyAll();
    }

    static int Next(SpawnPoint[] points, ref SpawnerData spawner)
    {
        if (spawner.LastSpawnPointIndex >= points.Length)
            spawner.LastSpawnPointIndex = 0;
        return spawner.LastSpawnPointIndex++;
    }

    /// <summary>Tells the player's client where their character will appear. Bots and local players have no client to
    /// tell.</summary>
    public static void SendPosition(World world, CommandBuffer commands, Entity player, in SpawnPoint point)
    {
        if (!world.TryGet(player, out ConnectionLink link) || !link.IsConnected(world))
            return;
        var message = commands.Create(new RespawnPositionRPC { Position = point.Position, Rotation = point.Rotation });
        commands.Add(message, new SendRpcRequest { TargetConnection = link.ConnectionEntity });
    }
}
