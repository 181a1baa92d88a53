namespace Pexa.Client.Flow;

/// <summary>Singleton that exists during the opening of a battle. The system that shows the opening sets
/// <see cref="AnimationFinished"/>.</summary>
public struct PrepareBattleData : IComponent
{
    public bool AnimationFinished;
}
