namespace Pexa.Common.Character;

/// <summary>The taunt that the character plays, while its start tick is valid.</summary>
[Sync]
public struct CharacterTauntData : IComponent
{
    [Sync]
    public NetworkTick StartTick;

    [Sync]
    public int TauntID;

    [Sync]
    public bool TauntLooped;
    public bool MuteSound;
    public int PlayingTauntID;
}
