/*
 * Turns creation requests into player entities, or brings existing players into the game. Each
 * update, Choose keeps one request per player id, Process finds or creates the player and sets its
 * state by the request's prototype component, and the request is destroyed. Changes are recorded
 * in one command buffer and take effect at its playback, so lookups in the world during the update
 * don't see them yet.
 */
using Pexa.Utils.Logging;

namespace Pexa.Common.Player.Systems;

/// <summary>Creates the requested players. If there are several requests for a player, those for a human replace those
/// for a bot, and the last one counts.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class PlayerCreationSystem : SystemBase
{
    /// <summary>
    /// Scratch list for one update, reused to save allocations. Choose refills it with at most one
    /// entry per player id.
    /// </summary>
    readonly List<(long playerId, Entity request)> _chosen = [];
    XorShift _random;

    protected override void OnCreate()
    {
        Require<CreatePlayer>();
        Require<PlayerNameElement>();
        Require<NetworkTime>();
        _random = new XorShift(World.NewSeed());
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        Choose(commands);
        foreach (var (_, request) in _chosen)
        {
            Process(request, commands);
            commands.Destroy(request);
        }
        // Must be checked before anything else is recorded: the buffer is empty only if no request
        // was handled. The request for characters comes last, after the commands that create the
        // players.
        if (!commands.IsEmpty)
            RequestUtility.NewSimulation(commands, new CreateCharacterForPlayersWithoutThem());
        commands.Playback();
    }

    void Choose(CommandBuffer commands)
    {
        _chosen.Clear();
        foreach (var row in Query<CreatePlayer>())
        {
            var playerId = row.Get<CreatePlayer>().PlayerId;
            var earlier = _chosen.FindIndex(other => other.playerId == playerId);
            // The first request for an id is kept for now. A later one for a bot is dropped, even
            // if the kept one is for a bot too; any other later one takes its place.
            if (earlier < 0)
                _chosen.Add((playerId, row.Entity));
            else if (row.Has<BotPrototype>())
                commands.Destroy(row.Entity);
            else
            {
                commands.Destroy(_chosen[earlier].request);
                _chosen[earlier] = (playerId, row.Entity);
            }
        }
    }

    void Process(Entity request, CommandBuffer commands)
    {
        var create = World.Get<CreatePlayer>(request);
        // Find sees only players already in the world, not those recorded in this update. Two
        // requests with one id would therefore create two players if Choose let both through.
        var player = Find(create.PlayerId);
        if (player.IsNull)
            player = CreateBasePlayer(request, create, commands);
        else
            World.Log($"Found player {create.PlayerId}: {player}");

        // A player of a local match is ready and joined at once. A request with HumanPrototype
        // gets neither here, so its Joined state stays as it was.
        if (World.Has<SinglePlayerHumanPrototype>(request))
        {
            RequestUtility.NewPrediction(
                commands,
                new PlayerInGameEvent { PlayerEntity = player, PlayerId = create.PlayerId }
            );
            commands.Set(player, new ReadyToPlay { Value = true });
            commands.SetEnabled<OwnedLocally>(player, true);
            commands.SetEnabled<Joined>(player, true);
            commands.Add<PlayerInfoReceived>(player);
        }
        else if (World.Has<BotPrototype>(request))
        {
            commands.Add(player, new BotTag());
            commands.SetEnabled<Joined>(player, true);
            World.Log($"Bot #{create.PlayerId} joined the game");
        }
        else if (!World.Has<HumanPrototype>(request))
            World.Error($"request {request} has no HumanPrototype or BotPrototype");
        // An existing player is only marked: the name, skin and buffers of the request are applied
        // solely in CreateBasePlayer.
        if (World.Has<PlayerInfo>(request))
            commands.Add<PlayerInfoReceived>(player);
    }

    Entity Find(long playerId)
    {
        foreach (var row in World.Query<Identity, MetaPlayerId>())
            if (row.Get<MetaPlayerId>().PlayerId == playerId)
                return row.Entity;
        return Entity.Null;
    }

    Entity CreateBasePlayer(Entity request, in CreatePlayer create, CommandBuffer commands)
    {
        World.Log($"Create player #{create.PlayerId}");
        World.TryGet(request, out PlayerInfo info);
        var player = commands.Instantiate(create.PlayerTemplate);
        commands.Set(
            player,
            RequestUtility.NewIdentity(World.SingletonBuffer<IdentitySingletonBuffer>(), EntityType.Character)
        );
        commands.Set(player, new Name { Value = info.Name.IsEmpty ? GenerateName() : info.Name });
        commands.Set(player, info.Skin);
        commands.Add(player, new MetaPlayerId { PlayerId = create.PlayerId });
        commands.Set(player, new ReadyToPlay { Value = create.ReadyToPlay });
        commands.Add(player, info.SocialProfile);
        commands.Add(player, new PlayerStats { PlayerId = create.PlayerId });
        // Cleared first, so that entries from the template don't precede those of the request.
        commands.ClearBuffer<PickupSkin>(player);
        foreach (var skin in World.TryBuffer<PickupSkin>(request))
            commands.Append(player, skin);
        commands.ClearBuffer<WheelSlot>(player);
        foreach (var slot in World.TryBuffer<WheelSlot>(request))
            commands.Append(player, slot);
        commands.Create(new AssignPlayerToTeam { Player = player });
        return player;
    }

    /// <summary>
    /// Names handed out by GenerateName. The set is never emptied, so a name stays taken after its
    /// player is gone.
    /// </summary>
    readonly HashSet<FixedString64> _usedNames = [];

    /// <summary>Returns a random name from the list that no other player has yet.</summary>
    FixedString64 GenerateName()
    {
        var names = World.SingletonBuffer<PlayerNameElement>();
        if (names.IsEmpty)
            return "Player";
        // Searches from a random start and wraps around: with 5 names and start 3, it tries 3, 4,
        // 0, 1, 2.
        var first = _random.NextInt(names.Length);
        for (var i = 0; i < names.Length; i++)
        {
            var name = names[(first + i) % names.Length].Value;
            if (_usedNames.Add(name))
                return name;
        }
        // All names are taken, so one is given out again.
        return names[first].Value;
    }
}
