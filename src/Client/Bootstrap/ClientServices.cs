using System.Reflection;
using Engine.Audio;
using Pexa.Common.Match;

namespace Pexa.Client.Bootstrap;

/// <summary>Services of the program that the worlds of its matches use.</summary>
/// <param name="Content">Used only on the main thread; a server on another thread needs its own.</param>
/// <param name="OfflineFlow">Assembly of the systems that run a match without a server.</param>
public sealed record ClientServices(MatchContent Content, Assembly OfflineFlow)
{
    /// <summary>Whether the match is drawn and heard. It then needs a scene built by
    /// <see cref="CoreMatchScene"/>.</summary>
    public bool IsShown { get; init; }

    /// <summary>Mixer that plays the match's sounds. A match without one isn't drawn either, even if
    /// <see cref="IsShown"/> is set.</summary>
    public SoundMixer? Sound { get; init; }

    /// <summary>Network through which the client reaches a match server.</summary>
    public INetwork Network { get; init; } = new UdpNetwork();

    /// <summary>Random seed of a solo match; null makes each match different.</summary>
    public uint? Seed { get; init; }

    /// <summary>Called with each new world before its first frame.</summary>
    public Action<World>? Prepare { get; init; }
}
