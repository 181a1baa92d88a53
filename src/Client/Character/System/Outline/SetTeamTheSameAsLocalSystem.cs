/*
 * Compares each character that has a team with the locally owned one and stores the result, with
 * the team's colours, in its CompareToLocalOwnerTeamComponent. The first loop in OnUpdate finds
 * the local player and team, and the second measures every character against them. Existing
 * results are overwritten in place, while new ones go through a command buffer.
 */
using Pexa.Common.Team;

namespace Pexa.Client.Character;

/// <summary>Writes on each player how they relate to the local player.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class SetTeamTheSameAsLocalSystem : SystemBase
{
    Query _own = null!,
        _players = null!;

    protected override void OnCreate()
    {
        _own = Query().All<TeamLink, OwnedLocally, CharacterLink>();
        _players = Query().All<TeamLink, CharacterLink>();
        Require<TeamVisualPresets>();
        Require<GameFlowData>();
        Require<TeamLink>();
    }

    protected override void OnUpdate()
    {
        // With no locally owned character both stay Entity.Null, so no row is marked as the local
        // owner.
        var (team, player) = (Entity.Null, Entity.Null);
        foreach (var row in _own)
        {
            team = row.Get<TeamLink>().Team;
            player = row.Entity;
        }
        var looks = World.Singleton<TeamVisualPresets>().Blob.Presets;
        using var commands = World.NewCommands();
        foreach (var row in _players)
        {
            var theirs = row.Get<TeamLink>().Team;
            // With 4 presets the valid indices are 0 to 3. A character that is skipped here keeps
            // the comparison it had.
            if (!World.TryGet(theirs, out TeamInfo info) || info.TeamVisualPreset >= looks.Length)
                continue;
            ref readonly var look = ref looks[info.TeamVisualPreset];
            var comparison = new CompareToLocalOwnerTeamComponent
            {
                IsTheSameTeamAsLocalOwner = theirs == team,
                IsLocalOwner = row.Entity == player,
                Color = look.TeamColor,
                OutlineColor = look.TeamOutlineColor,
            };
            // Adding a component changes what the entity consists of, so it waits until the loop
            // is over.
            if (row.Has<CompareToLocalOwnerTeamComponent>())
                row.Get<CompareToLocalOwnerTeamComponent>() = comparison;
            else
                commands.Add(row.Entity, comparison);
        }
        commands.Playback();
    }
}
