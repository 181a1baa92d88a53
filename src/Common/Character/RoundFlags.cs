namespace Pexa.Common.Character;

/// <summary>On a player: whether the player has won (qualified in) the current round.</summary>
[Sync]
public struct WinnerTag : IComponent
{
    public bool IsWinner;
    public NetworkTick Tick;
}

/// <summary>On a player: whether the player has met the round's conditions. <see cref="EffectShowed"/> is used only by
/// the client's view.</summary>
[Sync]
public struct PassedTag : IComponent
{
    [Sync]
    public bool IsPassed;

    [Sync]
    public NetworkTick Tick;
    public bool EffectShowed;
}
