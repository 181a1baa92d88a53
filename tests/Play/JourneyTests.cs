namespace Pexa.Tests;

/// <summary>Plays every file of the folder "journeys" through the real program.</summary>
public class JourneyTests
{
    /// <summary>Is played in the window, where the buttons of a gamepad come through the system.</summary>
    const string PadJourney = "pad.txt";

    static readonly string Folder = Path.Combine(Game.Root, "tests", "Play", "journeys");

    /// <summary>All start when the first is asked for, a few at a time: the cases of one theory would run one after the
    /// other.</summary>
    static readonly Lazy<Dictionary<string, Task<(int code, string output)>>> Runs = new(StartAll);

    public static TheoryData<string> Names => [.. FileNames];

    static IEnumerable<string> FileNames =>
        Directory.EnumerateFiles(Folder, "*.txt").Select(file => Path.GetFileName(file)).Order();

    [Theory]
    [MemberData(nameof(Names))]
    public async Task Is_played_to_its_end(string name)
    {
        var (code, output) = await Runs.Value[name];
        Assert.True(code == 0, output);
    }

    [Fact]
    public void A_line_that_cannot_be_done_fails_with_its_number_and_what_is_on_the_screen()
    {
        using var game = new Game();
        var script = game.Write("lost.txt", "start --gallery gallery/language\n\nclick \"Nowhere\" within 0.2\n");
        var (code, output) = game.Run("--headless", "--input", script);
        Assert.Equal(1, code);
        Assert.Contains("lost.txt(3)", output);
        Assert.Matches("To read: \".+\nTo press: \\w", output);
    }

    static Dictionary<string, Task<(int, string)>> StartAll()
    {
        var scheduler = new ConcurrentExclusiveSchedulerPair(
            TaskScheduler.Default,
            Math.Max(1, Environment.ProcessorCount / 2)
        ).ConcurrentScheduler;
        var factory = new TaskFactory<(int, string)>(scheduler);
        return FileNames.ToDictionary(name => name, name => factory.StartNew(() => Play(name)));

        static (int, string) Play(string name)
        {
            string[] way = name == PadJourney ? [] : ["--headless"];
            return Game.Play([.. way, "--input", Path.Combine(Folder, name)]);
        }
    }
}
