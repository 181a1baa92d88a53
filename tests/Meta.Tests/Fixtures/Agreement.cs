using Pexa.Meta.State;
using Pexa.Servers;

namespace Pexa.Meta.Tests;

static class Agreement
{
    /// <summary>Waits until all changes have arrived, and fails if client and server then have different
    /// players.</summary>
    public static void AssertSamePlayer(this Session session, string after = "")
    {
        // The server's player is converted to the client's record and back, so that missing values look alike on both
        // sides.
        var server = PlayerConverter.Convert(session.ServerPlayer);
        var client = session.Player;
        var differences = PlayerDifferences.InAll(client.ToDto(), server.ToDto());
        if (differences.Count > 0)
            Assert.Fail(
                $"After {after} they differ in {string.Join(", ", differences)}.\nClient: {client.ToDto()}\nServer: {server.ToDto()}"
            );
    }
}
