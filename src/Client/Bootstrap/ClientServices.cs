using System.Reflection;
using Engine.Audio;
using Pexa.Common.Match;

namespace Pexa.Client.Bootstrap;

/// <summary>What the program lends to the worlds of its matches.</summary>
/// <param name="Content">Only used on the main thread; a server on another thread needs its own.</param>
/// <param name="OfflineFlow">The assembly with the systems that lead a match without a server.</param>
public sealed record ClientServices(MatchContent Content, Assembly OfflineFlow)
{
    /// <summary>With the systems that make pictures and sound. The match then needs a scene built by <see cref="CoreMatchScene"/>.</summary>
    public bool IsShown { get; init; }

    /// <summary>With it a shown match gets the scene's picture and all that it shows and plays.</summary>
    public SoundMixer? Sound { get; init; }

    /// <summary>Asked only by matches on a server.</summary>
    public INetwork Network { get; init; } = new UdpNetwork();

    /// <summary>All that chance decides in a solo match follows from it; without one each match is another.</summary>
    public uint? Seed { get; init; }

    /// <summary>Has its turn with each new world, before the world's first frame.</summary>
    public Action<World>? Prepare { get; init; }
}
