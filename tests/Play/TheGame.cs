using System.Diagnostics;
using Newtonsoft.Json.Linq;
using SkiaSharp;
using Xunit;

namespace Play.Tests;

/// <summary>Plays the game as a player starts it: through <c>./play</c>.</summary>
public class TheGame
{
    static readonly string Root = FindRoot();

    [Fact]
    public void A_match_played_twice_without_a_window_ends_alike()
    {
        var matches = Enumerable
            .Range(0, 2)
            .Select(_ =>
                JObject.Parse(
                    Play("--headless", "--level", "Grand Tumble", "--seed", "7").output.Trim().Split('\n')[^1]
                )
            )
            .ToArray();
        Assert.EndsWith(" won", (string?)matches[0]["result"]);
        foreach (var part in new[] { "result", "ticks", "checksum" })
            Assert.Equal(matches[0][part], matches[1][part]);
    }

    [Fact]
    public void A_window_shows_a_match_in_which_the_hero_runs_where_he_is_steered()
    {
        var folder = Directory.CreateTempSubdirectory("pexa-");
        try
        {
            var input = Path.Combine(folder.FullName, "input.txt");
            File.WriteAllText(input, "1 hold w 5\n2 tap space\n");
            string[] pictures =
            [
                Path.Combine(folder.FullName, "start.png"),
                Path.Combine(folder.FullName, "later.png"),
            ];
            var (code, output) = Play(
                "--level",
                "training",
                "--seed",
                "7",
                "--input",
                input,
                "--shot",
                pictures[0] + "@1",
                "--shot",
                pictures[1] + "@6"
            );
            Assert.True(code == 0, output);
            using var start = SKBitmap.Decode(pictures[0]);
            using var later = SKBitmap.Decode(pictures[1]);
            Assert.Equal((1280, 720), (later.Width, later.Height));
            var colors = new HashSet<SKColor>();
            var changed = 0;
            for (var y = 0; y < later.Height; y += 8)
            for (var x = 0; x < later.Width; x += 8)
            {
                colors.Add(later.GetPixel(x, y));
                if (start.GetPixel(x, y) != later.GetPixel(x, y))
                    changed++;
            }
            Assert.True(colors.Count > 500, $"The picture has only {colors.Count} colours.");
            Assert.True(changed > 3000, $"Only {changed} of 14400 points changed.");
        }
        finally
        {
            folder.Delete(true);
        }
    }

    [Fact]
    public void A_hero_stands_in_a_menu_and_is_bought_behind_a_blurred_veil_that_no_key_passes()
    {
        var folder = Directory.CreateTempSubdirectory("pexa-");
        try
        {
            var input = Path.Combine(folder.FullName, "input.txt");
            var before = Path.Combine(folder.FullName, "a.png");
            var veiled = Path.Combine(folder.FullName, "b.png");
            File.WriteAllText(input, "0.2 tap e\n1.2 touch 0 640 650\n1.3 lift 0\n1.5 tap enter\n");
            var (code, output) = Play(
                "--gallery",
                "gallery/locker",
                "--input",
                input,
                "--shot",
                before + "@1.1",
                "--shot",
                veiled + "@2"
            );
            Assert.True(
                code == 0 && !output.Contains("Exception") && output.Split("Enqueue block").Length == 2,
                output
            );
            var (sharp, soft) = (Edges(before), Edges(veiled));
            Assert.True(sharp > 100 && soft < sharp / 10, $"{sharp} edges on the hero, {soft} behind the veil.");
        }
        finally
        {
            folder.Delete(true);
        }

        // Where his legs are.
        static int Edges(string file)
        {
            using var picture = SKBitmap.Decode(file);
            return Enumerable
                .Range(445, 30)
                .Sum(y =>
                    Enumerable
                        .Range(500, 280)
                        .Count(x => Math.Abs(picture.GetPixel(x, y).Blue - picture.GetPixel(x + 2, y).Blue) > 60)
                );
        }
    }

    [Fact]
    public void Each_setting_of_the_renderer_shows_in_the_picture()
    {
        var folder = Directory.CreateTempSubdirectory("pexa-");
        try
        {
            string[] settings =
            [
                "",
                "samples: 4",
                "bloom: { active: true }",
                "whiteBalance: { active: true }",
                "toneRanges: { active: true }",
                "liftGammaGain: { active: true }",
                "ambientOcclusion: false",
                "levelName: 'Low'",
                "keywords: ['_SHADER_QUALITY_LOW']",
                "dynamicScale: [0.5, 1]",
                "",
            ];
            var pictures = settings
                .Select(setting =>
                {
                    var file = Path.Combine(folder.FullName, "picture.png");
                    var (code, output) = Play(
                        "--level",
                        "showcase",
                        "--size",
                        "320x180",
                        "--render",
                        setting,
                        "--shot",
                        file + "@0.1"
                    );
                    Assert.True(code == 0, output);
                    return Convert.ToBase64String(File.ReadAllBytes(file));
                })
                .ToArray();
            Assert.Equal(["", ""], settings.Where((_, i) => pictures[i] == pictures[0]));
        }
        finally
        {
            folder.Delete(true);
        }
    }

    [Theory]
    [InlineData("--headless")]
    [InlineData("--touch")] // in a window, where matches are made on a worker thread
    public void An_unknown_level_is_told_with_the_nearest_right_name(string way)
    {
        var (code, output) = Play(way, "--level", "trainin");
        Assert.Equal(1, code);
        Assert.Contains("Did you mean 'Training'?", output);
    }

    static (int code, string output) Play(params string[] options)
    {
        using var game = Process.Start(
            new ProcessStartInfo(Path.Combine(Root, "play"), options)
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        var errors = game.StandardError.ReadToEndAsync();
        var output = game.StandardOutput.ReadToEndAsync();
        if (!game.WaitForExit(TimeSpan.FromMinutes(4)))
        {
            game.Kill(true);
            Assert.Fail("The game did not end.");
        }
        return (game.ExitCode, errors.Result + output.Result);
    }

    static string FindRoot()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "play")))
                return folder.FullName;
        throw new InvalidOperationException("There is no ./play above the tests.");
    }
}
