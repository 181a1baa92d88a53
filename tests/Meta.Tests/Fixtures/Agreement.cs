using Pexa.Meta.State;
using Pexa.Servers;

namespace Pexa.Meta.Tests;

static class Agreement
{
    /// <summary>Once all has arrived, the client's player is the server's.</summary>
    public static void AssertSamePlayer(this Session session, string after = "")
    {
        // Through the record, so that what is absent looks the same on both sides.
        var server = PlayerConverter.Convert(session.ServerPlayer);
        var client = session.Player;
        var differences = PlayerDifferences.InAll(client.ToDto(), server.ToDto());
        if (differences.Count > 0)
            Assert.Fail(
                $"After {after} they differ in {string.Join(", ", differences)}.\nClient: {client.ToDto()}\nServer: {server.ToDto()}"
            );
    }
}
