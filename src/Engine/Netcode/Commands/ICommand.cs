using Engine.Entities;

namespace Engine.Netcode;

/// <summary>What a player asks of its entity in one tick. A game has one such type, and its tick is its only property.</summary>
public interface ICommand : IBufferElement
{
    NetworkTick Tick { get; set; }

    /// <summary>On the server, as it arrives: makes it something that the rules and the other clients can be given.</summary>
    void Sanitize(bool allowsCheats);
}
