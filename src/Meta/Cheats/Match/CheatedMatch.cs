/*
 * Links the console to the world of the current match and holds the base classes of the match
 * commands. Watch must supply a world first; commands then find players and toys by name and send
 * their requests through it. Lists for dropdowns come back short or empty when no match runs,
 * whereas lookups and sending throw.
 */
using Engine.Entities;
using Pexa.Common;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.RPC;
using Pexa.Generated;

namespace Pexa.Meta.Cheats;

/// <summary>Gives the console's commands access to the match of the current scene. Players and toys are found by their
/// names. If something isn't available, a <see cref="CommandArgumentException"/> is thrown.</summary>
public sealed class CheatedMatch
{
    public const string Me = "Me",
        Everybody = "Everybody";

    /// <summary>
    /// Stays set after the world is disposed, so it is read through World or after IsRunning.
    /// </summary>
    World? _world;

    public World World => IsRunning ? _world! : throw new CommandArgumentException("It takes a match that has begun.");

    /// <summary>
    /// The disposed check comes first, because the query needs a living world. A world without any
    /// player doesn't count as running yet.
    /// </summary>
    bool IsRunning => _world is { IsDisposed: false } && !_world.Query<PlayerTag>().IsEmpty;

    public void Watch(World world) => _world = world;

    public void Send<T>(in T cheat)
        where T : IComponent => World.CreateRpcCommandRequest(cheat);

    /// <summary>
    /// For requests that make sense only on a server: a world that isn't a client is refused.
    /// </summary>
    public void SendToServer<T>(in T cheat)
        where T : IComponent
    {
        if (!World.IsClient)
            throw new CommandArgumentException("It takes a match on a server.");
        Send(cheat);
    }

    /// <summary>
    /// The own player appears as "Me" and not by name. If Ann plays with Bob and Cid, her list is
    /// Me, Bob, Cid; without a match it is just Me.
    /// </summary>
    public string[] PlayerNames() => [Me, .. Standings().Where(player => !player.IsOwn).Select(player => player.Name)];

    /// <summary>
    /// "Me" is matched by ownership and other input by name. If two players share a name, the first
    /// in the standings is taken.
    /// </summary>
    public Entity Player(string name) =>
        new MatchView(World).Standings().Find(player => name == Me ? player.IsOwn : player.Name == name).Player
            is { IsNull: false } found
            ? found
            : throw new CommandArgumentException($"Player takes one of: {string.Join(", ", PlayerNames())}.");

    public uint IdOf(string name) => World.Get<Identity>(Player(name)).ID;

    public Entity CharacterOf(string name) => World.Get<CharacterLink>(Player(name)).CharacterEntity;

    /// <summary>
    /// Returns an empty list without a match, so that a dropdown can ask for it at any time.
    /// </summary>
    public string[] ToyNames() => IsRunning ? [.. World.Singleton<EnumNames>().Blob.NamesOf(typeof(ItemType))] : [];

    public ItemType Toy(string name) =>
        World.Singleton<EnumNames>().Blob.TryGetValue(typeof(ItemType), name, out var value)
            ? new ItemType(value)
            : throw new CommandArgumentException($"Toy takes one of: {string.Join(", ", ToyNames())}.");

    /// <summary>
    /// Unlike Player, this doesn't throw without a match, because PlayerNames has to work then too.
    /// </summary>
    List<Standing> Standings() => IsRunning ? new MatchView(World).Standings() : [];
}

public abstract class MatchCheat(CheatedMatch match) : ConsoleCommand
{
    protected CheatedMatch Match => match;

    /// <summary>
    /// Both bounds are allowed, and a value outside them is refused rather than clamped. For 1 to
    /// 5, 5 passes and 6 throws.
    /// </summary>
    protected static int Within(int value, int min, int max, string name) =>
        value >= min && value <= max
            ? value
            : throw new CommandArgumentException($"{name} takes a number from {min} to {max}.");
}

/// <summary>Base for commands that affect one player.</summary>
public abstract class PlayerCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Player", Dropdown = nameof(Players))]
    public string Player = CheatedMatch.Me;

    /// <summary>
    /// The dropdown refers to this method by name, so an override changes the choices of the
    /// inherited field.
    /// </summary>
    public virtual string[] Players() => Match.PlayerNames();
}

/// <summary>Base for commands that affect one player or all players.</summary>
public abstract class PlayersCheat(CheatedMatch match) : PlayerCheat(match)
{
    /// <summary>
    /// To be checked before the name is looked up, because "Everybody" isn't a player and the
    /// lookup would normally throw.
    /// </summary>
    protected bool IsForAll => Player == CheatedMatch.Everybody;

    public override string[] Players() => [.. base.Players(), CheatedMatch.Everybody];
}
