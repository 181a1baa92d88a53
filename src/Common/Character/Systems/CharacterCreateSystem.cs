/*
 * Turns each creation request into a character, unless its player is gone or has lost the
 * connection. OnUpdate destroys the request in either case and has Spawn record the new character,
 * which takes its skin and team from the player. All changes go through one command buffer that is
 * played back after the loop, so the requests can be read safely while they are being handled.
 */
using Pexa.Utils.Logging;

namespace Pexa.Common.Character.Systems;

/// <summary>Creates the requested characters, as soon as the map is loaded.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<CreateCharacterForPlayersWithoutThemSystem>]
[After<TeamManagementSystem>] // a character takes over its player's team
[Before<PredictedGroup>]
public sealed class CharacterCreateSystem : SystemBase
{
    /// <summary>Metres; a small random offset keeps characters that share a spawn point from standing exactly inside
    /// each other.</summary>
    const float Scatter = 0.01f;

    XorShift _random = XorShift.At(0xD12310CD);

    protected override void OnCreate()
    {
        Require<LoadLevelSystemData>();
        Require<PlayerTemplateHolder>();
        Require<CharacterCreateRequest>();
        Require<LevelMapLoaded>();
    }

    protected override void OnUpdate()
    {
        var isSolo = World.HasSingleton<SinglePlayer>();
        var scene = World.Singleton<LoadLevelSystemData>().SceneEntity;
        using var commands = World.NewCommands();
        foreach (var row in Query<CharacterCreateRequest>())
        {
            ref readonly var request = ref row.Get<CharacterCreateRequest>();
            // Recorded before the checks, so a request that is turned down doesn't come back in
            // the next update.
            commands.Destroy(row.Entity);
            if (!World.TryGet(request.Player, out MetaPlayerId player))
                continue;
            // The order matters: the connection is read only for a human player outside single
            // player, since bots and local players have no client.
            if (request.IsBot || isSolo || World.Get<ConnectionLink>(request.Player).IsConnected(World))
            {
                World.Log($"Spawn player #{player.PlayerId} NID={request.OwnerNetworkId} ({request.SpawnPoint.Name})");
                Spawn(request, scene, commands);
            }
            else
                World.Log(
                    $"CharacterCreateRequest name={request.SpawnPoint.Name}) is ignored because player #{player.PlayerId} NID={request.OwnerNetworkId} connection is lost"
                );
        }
        commands.Playback();
    }

    void Spawn(in CharacterCreateRequest request, Entity scene, CommandBuffer commands)
    {
        var character = commands.Instantiate(request.Template);
        commands.Add(character, new Identity { Type = EntityType.Character, ID = request.Identity });
        commands.Add<CharacterTag>(character);
        commands.Add(
            character,
            new LocalTransform(request.SpawnPoint.Position + NextOffset(), request.SpawnPoint.Rotation)
        );
        commands.SetEnabled<OwnedLocally>(character, World.IsEnabled<OwnedLocally>(request.Player));
        commands.Set(character, new NetworkOwner { NetworkId = request.OwnerNetworkId });
        commands.Add(character, new PlayerLink { PlayerEntity = request.Player });
        commands.SetEnabled<AIControlledTag>(character, request.IsBot);
        // CreateCharacterForPlayersWithoutThemSystem follows this link to see that the player has
        // a character and needs no further request.
        commands.Set(request.Player, new CharacterLink { CharacterEntity = character });
        commands.Set(character, World.Get<Skin>(request.Player));
        commands.Set(character, World.Get<TeamLink>(request.Player));
        // Ties the character to the level's scene, if there is one, so that it is cleaned up with
        // it.
        if (World.Exists(scene))
            commands.Append(scene, new CleanUpBuffer { Entity = character });
    }

    /// <summary>Returns the horizontal part of a random direction, scaled to at most a centimetre.</summary>
    Vector3 NextOffset()
    {
        // Picks a point on the unit sphere by its z and an angle, then leaves out the height. For
        // z = 0.6 and angle 0, x is 0.8, which scales to (0.008, 0, 0.006). Max keeps rounding
        // from giving the root a negative number.
        var z = 2 * _random.NextFloat() - 1;
        var angle = MathF.Tau * _random.NextFloat();
        return new Vector3(MathF.Sqrt(MathF.Max(1 - z * z, 0)) * (float)Math.Cos(angle), 0, z) * Scatter;
    }
}
