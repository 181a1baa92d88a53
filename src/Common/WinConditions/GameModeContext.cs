namespace Pexa.Common.WinConditions;

/// <summary>A player as the conditions see it.</summary>
public readonly struct WinConditionCharacterAspect(in Row row)
{
    public readonly TeamLink TeamLink = row.Get<TeamLink>();
    public readonly bool IsBot = row.Has<BotTag>();
}

/// <summary>The state of the round, made up anew for each update.</summary>
public ref struct GameModeContext
{
    public World World;
    public DynamicBuffer<ScoreStorageComponent> ScoreStorage;
    public DynamicBuffer<Ranking> Rankings;
    public RaceContext RaceContext;
    public bool AllRealPlayerPassed;

    /// <summary>How many more bots may pass in this update.</summary>
    public int BotsWinThisFrame;
    public RoundContext RoundCtx;

    /// <summary>The id of the player's team; false when it has none.</summary>
    public readonly bool TryGetTeamId(in WinConditionCharacterAspect character, out int team)
    {
        var found = World.TryGet(character.TeamLink.Team, out Identity identity);
        team = identity.ID;
        return found;
    }
}

public ref struct RaceContext
{
    public DynamicBuffer<RaceStorageComponent> RaceStorage;
    public byte TeamsToPass;
    public bool IsAvailableToTeamCheck;
    public int CheckpointCount;

    /// <summary>Team ids in the order in which they finished; -1 for those who have not.</summary>
    public ReadOnlySpan<int> TeamOrder;
}
