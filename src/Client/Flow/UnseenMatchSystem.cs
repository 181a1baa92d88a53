namespace Pexa.Client.Flow;

/// <summary>Reports in matches without a picture that heroes are loaded and that the opening is over.</summary>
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
