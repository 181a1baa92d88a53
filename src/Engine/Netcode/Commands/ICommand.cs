using Engine.Entities;

namespace Engine.Netcode;

/// <summary>A player's input for a tick. A game has a single type of command. The tick is the only property that the
/// engine needs.</summary>
public interface ICommand : IBufferElement
{
    NetworkTick Tick { get; set; }

    /// <summary>Called on the server when a command arrives. It must correct values that could harm the rules or the
    /// other clients.</summary>
    void Sanitize(bool allowsCheats);
}
