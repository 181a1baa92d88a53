using System.Text;
using Newtonsoft.Json;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

/// <summary>The one packet that a joiner sends to a host.</summary>
public sealed record RelayGreeting(long PlayerId, string? Name, Skin Skin)
{
    /// <summary>So many characters fit a name in a match, whatever their script.</summary>
    public const int MaxNameLength = 20;

    public static byte[] Write(HostedPlayer player) =>
        Encoding.UTF8.GetBytes(
            JsonConvert.SerializeObject(new RelayGreeting(player.PlayerId, player.Info.Name.Text, player.Info.Skin))
        );

    /// <summary>Null for what is no greeting.</summary>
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
