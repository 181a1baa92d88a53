namespace Pexa.Client.Flow;

/// <summary>Exists while the battle is being opened; who shows that says when it is done.</summary>
public struct PrepareBattleData : IComponent
{
    public bool AnimationFinished;
}
