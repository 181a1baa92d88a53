using Newtonsoft.Json.Linq;
using SkiaSharp;
using static Pexa.Tests.Game;

namespace Pexa.Tests;

/// <summary>Starts the real program, as a player does.</summary>
public class TheGame
{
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
    public void A_window_shows_a_match_in_which_the_hero_runs_where_they_are_steered()
    {
        using var game = new Game();
        using var standing = After("");
        using var steered = After("1 hold w 9\n8 tap space\n");
        Assert.Equal((1280, 720), (steered.Width, steered.Height));
        var colors = new HashSet<SKColor>();
        var changed = 0;
        for (var y = 0; y < steered.Height; y += 8)
        for (var x = 0; x < steered.Width; x += 8)
        {
            colors.Add(steered.GetPixel(x, y));
            if (standing.GetPixel(x, y) != steered.GetPixel(x, y))
                changed++;
        }
        Assert.True(colors.Count > 500, $"The picture has only {colors.Count} colours.");
        Assert.True(changed > 3000, $"Steering changed only {changed} of 14400 points.");

        SKBitmap After(string input)
        {
            var picture = game.PathOf("picture.png");
            var (code, output) = game.Run(
                "--level",
                "training",
                "--seed",
                "7",
                "--input",
                game.Write("input.txt", input),
                "--shot",
                picture + "@10"
            );
            Assert.True(code == 0, output);
            return SKBitmap.Decode(picture);
        }
    }

    [Fact]
    public void The_hero_is_seen_whatever_comes_between_them_and_the_camera()
    {
        using var game = new Game();
        var levels = Directory.CreateDirectory(Path.Combine(game.LinkContent(without: "levels"), "levels")).FullName;
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Game.Root, "content", "levels")))
            File.Copy(file, Path.Combine(levels, Path.GetFileName(file)));
        using var bare = With("");
        using var covered = With(
            """
            { "collectable": { "Type": "Coin" }, "at": [0, 2.1, -2] }, { "collectable": { "Type": "Hoop" }, "at": [0, 1, -2] },
            { "solid": false, "look": "stone", "parts": [
              { "box": [3, 6, 0.5], "at": [0, 0, -3] },
              { "box": [0.8, 0.8, 0.8], "at": [0, 0.6, -1], "move": { "Points": [ { "At": [0, 0, 0], "Time": 1 }, { "At": [0, 0.1, 0] } ] } }
            ] },
            """
        );
        var (hidden, yellow) = (0, 0);
        for (var y = 138; y < 183; y++)
        for (var x = 230; x < 250; x++)
        {
            if (Math.Abs(covered.GetPixel(x, y).Red - bare.GetPixel(x, y).Red) > 60)
                hidden++;
            if (bare.GetPixel(x, y) is { Red: > 200, Green: > 160, Blue: < 90 })
                yellow++;
        }
        Assert.True(hidden < 200, $"{hidden} of 900 points of the hero are hidden.");
        Assert.True(yellow < 20, $"The hero's outline shows through their own cape at {yellow} points.");

        // A long wall beside the hero and right at the camera, with a bar on it, is seen through evenly, down to its foot far
        // below the floor: in each block of pixels, as much of it is left. So is one that may move, or whose bar does.
        const string moves = "'move': { 'Points': [[0, 0, 0], [0, 0.1, 0]] },";
        foreach (var (wall, bar) in new[] { ("", ""), ($"'whole': true, {moves}", ""), ("'whole': true,", moves) })
        {
            using var walled = With(
                $$"""
                { "look": "wall", "solid": false, {{wall}} "parts": [
                  { "box": [0.6, 9, 16], "at": [-1.1, -4, -2] }, { {{bar}} "box": [0.8, 1, 1], "at": [-1.1, 1, 0] }
                ] },
                """
            );
            var left =
                from x in Enumerable.Range(1, 21)
                from y in Enumerable.Range(8, 20)
                select Enumerable
                    .Range(0, 64)
                    .Count(i =>
                        walled.GetPixel(x * 8 + i % 8, y * 8 + i / 8) is { Red: > 200, Green: < 60, Blue: > 200 }
                    );
            Assert.InRange(left.Max(), 1, left.Min() + 2);
        }

        SKBitmap With(string things)
        {
            // The only level that is played alone.
            File.WriteAllText(
                Path.Combine(levels, "training.json"),
                $$"""
                {
                  "piece": "rules/race", "looks": { "stone": { "color": "#3a4356" }, "wall": { "color": "#ff00ff", "Shader": "Unlit" } },
                  "parts": [
                    { "floor": [16, 70], "at": [7.2, 0, 20], "look": "stone" }, { "spawn": true, "at": [0, 0, 1.5] }, {{things}}
                    { "piece": "gate", "at": [0, 0, 20] }, { "piece": "finish", "at": [0, 0, 50] }
                  ]
                }
                """
            );
            var picture = game.PathOf("picture.png");
            var (code, output) = game.Run(
                "--level",
                "training",
                "--hero",
                "dill",
                "--content",
                Path.GetDirectoryName(levels)!,
                "--seed",
                "7",
                "--size",
                "480x270",
                "--shot",
                picture + "@7"
            );
            Assert.True(code == 0, output);
            return SKBitmap.Decode(picture);
        }
    }

    [Fact]
    public void The_hero_stands_in_the_lobby_and_is_blurred_behind_a_dialog()
    {
        using var game = new Game();
        var script = game.Write(
            "blur.txt",
            $"""
            include {Path.Combine(Root, "tests", "Play", "journeys", "parts", "new-player.txt")}
            pause 2
            shot sharp.png
            tap escape
            wait "Leaving already?"
            pause 1
            shot soft.png
            """
        );
        var folder = Path.GetDirectoryName(script)!;
        var (code, output) = game.Run("--input", script, "--shots", folder);
        Assert.True(code == 0, output);
        var sharp = Edges(Path.Combine(folder, "sharp.png"));
        var soft = Edges(Path.Combine(folder, "soft.png"));
        Assert.True(sharp > 100 && soft < sharp / 10, $"{sharp} edges on the hero, {soft} behind the dialog.");

        // The hero's feet stand here, on the plain top of the drum.
        static int Edges(string file)
        {
            using var picture = SKBitmap.Decode(file);
            return Enumerable
                .Range(548, 20)
                .Sum(y =>
                    Enumerable
                        .Range(600, 190)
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
    [InlineData("--touch")] // in a window, where the content is read on a worker thread
    public void An_unknown_level_is_told_with_the_nearest_right_name(string way)
    {
        var (code, output) = Play(way, "--level", "trainin");
        Assert.Equal(1, code);
        Assert.Contains("Did you mean 'Training'?", output);
    }
}
