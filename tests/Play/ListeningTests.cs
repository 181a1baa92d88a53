/*
 * Records whole scenes from the built program and checks that they have music and suit each other
 * in loudness. The script's "measure" lines make the program print how many frames each scene
 * took. Cut turns these counts into ranges of the recording, and each range is judged by Loudness
 * and by its single samples. Printed lines and recorded sound must therefore start together and
 * keep the same order.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Engine.Audio;

namespace Pexa.Tests;

/// <summary>Listens to whole scenes, one after the other as a player meets them.</summary>
public partial class ListeningTests
{
    const int FramesPerSecond = 60;
    /// <summary>
    /// The length of a plain WAV header, after which the 16-bit samples begin.
    /// </summary>
    const int HeaderBytes = 44;

    /// <summary>Louder samples are rounded off by the mixer.</summary>
    const float Limit = 0.6f;

    /// <summary>Each "measure" line ends a scene. Those in brackets are silent for a while, as behind a loading
    /// screen.</summary>
    [Theory]
    [InlineData(
        "start --tester",
        """
            include {journeys}/parts/new-player.txt
            pause 1
            measure "(start)"
            pause 4
            click SideMenu/Shop
            pause 3
            measure "lobby"
            order gold 250 ruby 5
            wait Present
            pause 1
            tap space
            pause 3
            measure "reward"
            """
    )]
    [InlineData(
        "start --level \"Grand Tumble\"",
        """
            wait Rule
            gone Preloader
            pause 1
            measure "(loading)"
            wait Standing
            measure "countdown"
            hold w 8
            measure "race"
            match win
            match bots-win 5
            wait "Who goes on?"
            gone "Who goes on?"
            measure "(result)"
            pause 6
            measure "who goes on"
            wait Standing within 60
            measure "(loading)"
            hammer leftButton 8
            measure "fight"
            """
    )]
    public void Scenes_have_music_and_fit_each_other(string start, string journey)
    {
        using var game = new Game();
        var script = game.Write(
            "scenes.txt",
            $"{start}\n{journey.Replace("{journeys}", Path.Combine(Game.Root, "tests", "Play", "journeys"))}"
        );
        var file = game.PathOf("scenes.wav");
        var (code, output) = game.Run("--headless", "--input", script, "--record", file);
        Assert.True(code == 0, output);

        var sound = File.ReadAllBytes(file).AsSpan(HeaderBytes);
        var samples = Array.ConvertAll(
            MemoryMarshal.Cast<byte, short>(sound).ToArray(),
            sample => (float)sample / short.MaxValue
        );
        // The first scene has none before it. Any comparison with NaN is false, so "is not > 7"
        // lets it pass, whereas "<= 7" would fail.
        var before = double.NaN;
        foreach (var (name, scene) in Cut(samples, output))
        {
            var loudness = Loudness.Of(scene, Synthesizer.Rate);
            Assert.True(Math.Abs(loudness - before) is not > 7, $"{name}: {loudness:0.0} LUFS after {before:0.0}");
            before = loudness;

            // Counts both channels; fewer than 2 in 1000 samples may go over the limit.
            var limited = scene.Count(sample => Math.Abs(sample) > Limit) / (float)scene.Length;
            Assert.True(limited < 0.002f, $"{name}: {limited:P1} of the samples are too loud.");

            // Pieces of two seconds: the rate, times two channels, times two. One silent piece
            // fails the scene even if the rest is loud; the last piece may be shorter.
            foreach (var part in scene.Chunk(Synthesizer.Rate * 2 * 2))
                Assert.True(part.Max() > 0.003f, $"{name}: silence");
        }
    }

    /// <summary>Cuts a recording into its scenes, by the frames that the journey has printed for each.</summary>
    static IEnumerable<(string name, float[] samples)> Cut(float[] samples, string output)
    {
        // Counts left and right. The division is whole, so the rate must be a multiple of 60, or
        // each scene would be cut further from its true place.
        const int samplesPerFrame = Synthesizer.Rate / FramesPerSecond * 2;
        var end = 0;
        foreach (Match line in MeasuredScene.Matches(output))
        {
            var begin = end;
            // Moves on for scenes in brackets too; they aren't returned, but the next one begins
            // where they end.
            end += samplesPerFrame * int.Parse(line.Groups["frames"].Value, CultureInfo.InvariantCulture);
            if (!line.Groups["name"].Value.StartsWith('('))
                yield return (line.Groups["name"].Value, samples[begin..end]);
        }
    }

    /// <summary>
    /// Has to match the line that the program prints for "measure"; a scene whose line doesn't
    /// match is left out, and those after it are cut too early.
    /// </summary>
    [GeneratedRegex(@"^(?<name>.+): .* s of all processors; (?<frames>\d+) frames", RegexOptions.Multiline)]
    private static partial Regex MeasuredScene { get; }
}
