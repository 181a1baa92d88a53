using Engine.Entities;
using Pexa.Client.Flow;

namespace Pexa.Local.Flow;

/// <summary>Says in place of the picture that the opening is over, in matches that nobody sees.</summary>
[Manual]
[InGroup<SimulationGroup>]
public sealed class UnseenMatchSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in Query<PrepareBattleData>()) row.Get<PrepareBattleData>().AnimationFinished = true;
    }
}
