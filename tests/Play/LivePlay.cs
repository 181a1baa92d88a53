namespace Pexa.Tests;

/// <summary>Plays by the real clock with every frame drawn, as a person does. Other scripts draw few frames, and nothing
/// is loaded in the background for them. In a class of its own, this runs beside the other tests.</summary>
public class LivePlay
{
    [Fact]
    public void A_newcomer_comes_from_the_first_picture_through_a_match_and_back_to_the_lobby()
    {
        using var game = new Game();
        var script = game.Write(
            "live.txt",
            $"""
            start --live --tester --size 640x360
            include {Path.Combine(Game.Root, "tests", "Play", "journeys", "parts", "new-player.txt")}
            click "Play"
            wait Standing within 90
            match win
            wait WinnerPopup within 90
            click "Continue" in WinnerPopup within 60
            wait "Daily quests" within 60
            click "Continue"
            click "To the lobby" within 60
            wait "Wobble" in TopHud within 60
            gone Preloader
            """
        );
        var (code, output) = game.Run("--input", script);
        Assert.True(code == 0, output);
    }
}
