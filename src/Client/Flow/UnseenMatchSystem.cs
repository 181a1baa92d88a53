namespace Pexa.Client.Flow;

/// <summary>Says in place of the picture that the heroes have their bodies and the opening is over, in matches that nobody sees.</summary>
[Manual]
[InGroup<SimulationGroup>]
public sealed class UnseenMatchSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in Query<ActualSkinData>())
            row.Get<ActualSkinData>().LoadingStatus = SkinGradeLoadedStatus.GradeLoaded;
        foreach (var row in Query<PrepareBattleData>())
            row.Get<PrepareBattleData>().AnimationFinished = true;
    }
}
