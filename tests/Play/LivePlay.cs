/*
 * Runs the built program in its window, so both tests are skipped on Linux without a display. The
 * first goes through a whole match and relies on the exit code, as a script line that can't be
 * done makes it fail. The second plays one tour in two ways and compares a picture from each.
 */
using SkiaSharp;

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

    [Fact]
    public async Task A_dialog_looks_the_same_with_a_graphics_card_and_without()
    {
        var tour = Path.Combine(Game.Root, "tests", "Play", "journeys", "tour.txt");
        // Each run blocks its thread until the program ends, so both get a task and go side by
        // side, each with its own data folder.
        var pictures = await Task.WhenAll(Task.Run(() => Tour()), Task.Run(() => Tour("--graphics-card")));
        // Pairs the pixels by position. A pixel counts as changed when red and blue together
        // differ by more than 30, such as 20 and 11.
        var changed = pictures[0]
            .Zip(pictures[1])
            .Count(pixels =>
                Math.Abs(pixels.First.Red - pixels.Second.Red) + Math.Abs(pixels.First.Blue - pixels.Second.Blue) > 30
            );
        // Of the 921600 pixels in 1280 by 720, up to 9215 may differ.
        Assert.True(changed < pictures[0].Length / 100, $"{changed} of {pictures[0].Length} pixels differ.");

        SKColor[] Tour(params string[] way)
        {
            // Disposing it deletes the folder with the shots, so the pixels are read out before
            // the return.
            using var game = new Game();
            var folder = game.PathOf("shots");
            var (code, output) = game.Run(["--input", tour, "--live", "--size", "1280x720", "--shots", folder, .. way]);
            Assert.True(code == 0, output);
            using var picture = SKBitmap.Decode(Path.Combine(folder, "tour-purchase.png"));
            return picture.Pixels;
        }
    }
}
