using System.Text;
using Newtonsoft.Json;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

/// <summary>The only packet that a guest sends to the host: who they are and what they wear.</summary>
public sealed record RelayGreeting(long PlayerId, string? Name, Skin Skin)
{
    /// <summary>The longest player name that a match can hold, in characters of any script.</summary>
    public const int MaxNameLength = 20;

    public static byte[] Write(HostedPlayer player) =>
        Encoding.UTF8.GetBytes(
            JsonConvert.SerializeObject(new RelayGreeting(player.PlayerId, player.Info.Name.Text, player.Info.Skin))
        );

    /// <summary>Parses a greeting. Returns null if the packet is none.</summary>
    public static HostedPlayer? Read(ReadOnlySpan<byte> packet)
    {
        try
        {
            return
                JsonConvert.DeserializeObject<RelayGreeting>(Encoding.UTF8.GetString(packet))
                    is { PlayerId: >= 0, Name.Length: <= MaxNameLength } greeting
                ? new(greeting.PlayerId, new PlayerInfo { Name = greeting.Name, Skin = greeting.Skin })
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
