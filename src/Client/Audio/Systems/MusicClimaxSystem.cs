using Engine.Audio;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Team;
using Pexa.Common.WinConditions;

namespace Pexa.Client.Audio;

/// <summary>Leads the music to its climax when a round is about to end: in its last seconds, or when it is nearly decided.
/// Afterwards the tunes differ for those who go on and those who are out.</summary>
[InGroup<PresentationGroup>]
[Before<AudioGameFlowStateSnapshotUpdateSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class MusicClimaxSystem : SystemBase
{
    const float LastSeconds = 22;

    SoundMixer? _mixer;

    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<WorldContext>();
        Require<SoundServiceSingletonStorage>();
    }

    protected override void OnUpdate()
    {
        _mixer = World.Singleton<SoundServiceSingletonStorage>().Service.Mixer;
        var flow = World.Singleton<GameFlowData>();
        _mixer.IsClimax = flow.CurrentState == GameFlowState.Play && (IsLate(flow) || IsNearlyDecided(flow.RoundCtx));
        _mixer.SetGlobalParameter("own_result", IsOut() ? "Out" : "GoesOn");
    }

    bool IsOut()
    {
        foreach (var row in World.Query<OwnedLocally, WinnerTag, PassedTag>())
            return !row.Get<WinnerTag>().IsWinner && !row.Get<PassedTag>().IsPassed;
        return false;
    }

    bool IsLate(in GameFlowData flow)
    {
        var context = World.Singleton<WorldContext>();
        return flow.EndTime.IsValid
            && context.CurrentTick.IsValid
            && flow.EndTime.TicksSince(context.CurrentTick) < LastSeconds * context.SimulationTickRate;
    }

    /// <summary>Whether only the last place is free. In a race, the others are close behind the first who
    /// arrives.</summary>
    bool IsNearlyDecided(in RoundContext round)
    {
        var winners = 0;
        foreach (var row in World.Query<WinnerTag>())
            if (row.Get<WinnerTag>().IsWinner)
                winners++;
        return winners > 0 && (IsRace() || winners >= (round.TeamsToPass - 1) * round.TeamSize);
    }

    bool IsRace() =>
        World.TrySingleton(out WinConditionsData rules)
        && WinConditionHelper.GetWinCondition(rules).HasAny(UIWinCondition.Race | UIWinCondition.CoopRace);

    protected override void OnDestroy() => _mixer?.IsClimax = false;
}
