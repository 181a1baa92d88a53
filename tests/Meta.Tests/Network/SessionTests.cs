/*
 * A session that finds no stored player creates one named Tester on client and server, and a
 * second Start brings back the same id.
 */
using Pexa.Meta.State.Helpers;

namespace Pexa.Meta.Tests;

public class SessionTests
{
    [Fact]
    public void An_empty_folder_gives_a_new_player_and_the_next_start_the_same_one()
    {
        using var session = new Session();
        var id = session.Player.PlayerId;
        Assert.Equal("Tester", session.Player.GetDisplayName());
        Assert.Equal("Tester", session.ServerPlayer.DisplayName);

        session.Start();

        Assert.Equal(id, session.Player.PlayerId);
    }
}
