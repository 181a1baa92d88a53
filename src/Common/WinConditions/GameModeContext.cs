namespace Pexa.Common.WinConditions;

/// <summary>The data about a player that the conditions need.</summary>
public readonly struct WinConditionCharacterAspect(in Row row)
{
    public readonly TeamLink TeamLink = row.Get<TeamLink>();
    public readonly bool IsBot = row.Has<BotTag>();
}

/// <summary>The state of the round, which is created anew for each update.</summary>
public ref struct GameModeContext
{
    public World World;
    public DynamicBuffer<ScoreStorageComponent> ScoreStorage;
    public DynamicBuffer<Ranking> Rankings;
    public RaceContext RaceContext;
    public bool AllRealPlayerPassed;

    /// <summary>Number of bots that can still win in this update.</summary>
    public int BotsWinThisFrame;
    public RoundContext RoundCtx;

    /// <summary>Finds the id of the player's team. Returns false if the player has none.</summary>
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

    /// <summary>Ids of the teams in the order in which they finished; -1 for those that haven't finished.</summary>
    public ReadOnlySpan<int> TeamOrder;
}
