namespace Pexa.Common.Player;

/// <summary>Gives direct access to the components of a player that the match's rules need.</summary>
public readonly ref struct PlayerAspect(Row row)
{
    public readonly ref readonly Identity Identity = ref row.Get<Identity>();
    public readonly ref readonly Name Name = ref row.Get<Name>();
    public readonly ref readonly CharacterLink CharacterLink = ref row.Get<CharacterLink>();
    public readonly ref readonly NetworkOwner Owner = ref row.Get<NetworkOwner>();
    public readonly ref DroppedTag DroppedTag = ref row.Get<DroppedTag>();
    public readonly ref ReadyToPlay ReadyToPlay = ref row.Get<ReadyToPlay>();
    public readonly ref readonly MetaPlayerId MetaPlayerId = ref row.Get<MetaPlayerId>();
    public readonly Entity Entity = row.Entity;
    public readonly bool IsBot = row.Has<BotTag>();

    /// <summary>Finds the players that have all of these components.</summary>
    public static QueryBuilder Query(World world) =>
        world
            .Query()
            .All<Identity, Name, CharacterLink>()
            .All<NetworkOwner, DroppedTag>()
            .All<ReadyToPlay, MetaPlayerId>();
}
