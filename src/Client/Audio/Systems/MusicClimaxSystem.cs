using Engine.Audio;
using Pexa.Common.Team;

namespace Pexa.Client.Audio;

/// <summary>Leads the music to its climax when a round is about to end: in its last seconds, and as soon as
/// somebody has won a place. Afterwards the tunes differ for those who go on and those who are out.</summary>
[InGroup<PresentationGroup>]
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
        _mixer.IsClimax = flow.CurrentState == GameFlowState.Play && (IsLate(flow) || HasWinner());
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

    bool HasWinner()
    {
        foreach (var row in World.Query<WinnerTag>())
            if (row.Get<WinnerTag>().IsWinner)
                return true;
        return false;
    }

    protected override void OnDestroy() => _mixer?.IsClimax = false;
}
