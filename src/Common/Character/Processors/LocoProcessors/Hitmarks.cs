namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Who last hit this entity. For a while they get the credit for what happens to it.</summary>
[Sync]
public struct HitmarkHolder : IComponent
{
    [Sync]
    public Entity Player;

    [Sync]
    public Entity Character;

    [Sync]
    public NetworkTick HitTick;

    public readonly bool IsEmpty(NetworkTick currentTick, int hitmarkDuration) =>
        !HitTick.IsValid || currentTick.Add(-hitmarkDuration).IsNewerThan(HitTick);
}

/// <summary>Who gets the credit for the hits that this entity deals.</summary>
[Sync]
public struct HitmarkSource : IComponent
{
    [Sync]
    public Entity LastHitPlayer;

    [Sync]
    public Entity LastHitCharacter;

    [Sync]
    public NetworkTick LastHitTick;
}

public struct HitmarkHolderBaked : IComponent
{
    public byte UpdateOnlyIfEmpty;

    public readonly bool UpdateOnlyIfEmptyBool => UpdateOnlyIfEmpty != 0;
}

public struct HitmarkSourceBaked : IComponent
{
    public byte AutoSendHitmark;

    public readonly bool AutoSendHitmarkBool => AutoSendHitmark != 0;
}
