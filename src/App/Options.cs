/*
 * Reads the words of the command line into one Options object, or throws an OptionException with a
 * text for the player. Parse goes through the words once; Next fetches the value that belongs to a
 * name, and small helpers such as AddressOf and ShotOf check it and convert it. Rules about
 * combinations are checked after the loop, when all options are known. Properties such as Menus,
 * IsLive and HasScreen are worked out from several options at each read, so the order of the words
 * doesn't matter to them.
 */
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Engine.Content;
using Engine.Netcode;
using Engine.Rendering;
using Pexa.Common.Replication;

namespace Pexa.App;

/// <summary>Tells of a mistake on the command line.</summary>
sealed class OptionException(string message) : Exception(message);

/// <summary>A picture of the window that is to be saved, with its time in seconds.</summary>
readonly record struct Shot(string File, double Time);

/// <summary>The options of the command line. <see cref="Help"/> describes them.</summary>
sealed class Options
{
    /// <summary>
    /// This text is not used for parsing. A new option needs a case in Parse, and besides that a
    /// line here and an entry in Names. The indentation of the closing quotes is cut from each
    /// line.
    /// </summary>
    public const string Help = """
        Pexa. Usage: ./play [options]

          --menus               start with the loading screen and go on to the menus; this is the default
          --tester              allow cheats, and open the console with the back-quote key
          --port N              port of the stand-in balancer, which is started there unless it already runs
          --level NAME          start a solo match in this level at once; "list" prints all names, also for heroes
          --hero NAME           play as this hero: pip, or pip/2 for a higher grade
          --show HERO/CLIP      show a hero with a clip of content/clips; with --shot, as a strip of pictures
          --map NAME            show a map from its own camera, without any texts
          --gallery VIEW        show a view of content/views, such as gallery/controls; "list" prints all names
          --size WIDTHxHEIGHT   size of the window, which else fills the screen until the player chooses
          --render SETTINGS     how the game is drawn, such as "levelName: 'Low', samples: 4, bloom: { active: true }"
          --graphics-card       draw as for players with a graphics card, also where the processor draws
          --link ADDRESS        start the game with one of its own links
          --seed N              random seed; the same level, seed and input give the same match
          --for SECONDS         end after this many seconds
          --shot FILE@SECONDS   save a picture of the window at that time; can be given several times
          --record FILE         write what the run plays to a WAV file, in place of the sound card; also with --headless
          --input FILE          play from a script: keys by time, or a journey through the menus (docs/journeys.md)
          --live                play the script like a person: by the real clock, with every frame drawn and levels read in the background
          --shots FOLDER        where the pictures of a journey are saved; "shots" by default
          --proofread           at each picture of a journey, read the screen in every language; a text that doesn't fit fails the run
          --touch               a stick and a look area on the screen, as on a phone; the mouse moves them
          --headless            no window, as fast as the machine goes; ends with one line of JSON
          --verbose             print the whole log, not only warnings and errors
          --hud                 keep the HUD of a match also with --headless, for journeys
          --systems             print the order of systems and what each silent one waits for
          --content FOLDER      use the files of this folder in place of content
          --servers             run the stand-in meta server and balancer for players of this machine
          --match-server [PORT] serve one match of --level on this machine, on port 7979 by default; ADDRESS:PORT also serves other machines
          --players N           number of players that this server waits for; the others are bots
          --connect HOST:PORT   play on a server that runs with --match-server
          --hosted N            play on a server within this process, with N - 1 more clients that play by themselves
          --net LINE            make the line to the server worse: good, bad, awful, cut:FROM-TO in seconds, or several with commas
          --pack FILE           pack content/config into a signed configuration archive, and end
          --help                this text
        """;

    /// <summary>
    /// Serves only to suggest a similar name when a word is not known. Parse doesn't check against
    /// it, so an option without an entry, such as --input-run, still works but is not suggested.
    /// </summary>
    static readonly string[] Names =
    [
        "--menus",
        "--tester",
        "--port",
        "--level",
        "--hero",
        "--show",
        "--map",
        "--gallery",
        "--size",
        "--render",
        "--graphics-card",
        "--link",
        "--seed",
        "--for",
        "--shot",
        "--record",
        "--input",
        "--live",
        "--shots",
        "--proofread",
        "--touch",
        "--hud",
        "--headless",
        "--verbose",
        "--systems",
        "--content",
        "--servers",
        "--match-server",
        "--players",
        "--connect",
        "--hosted",
        "--net",
        "--pack",
        "--help",
    ];

    /// <summary>True for the menus of the game. They are also what starts if no option asks for anything
    /// else.</summary>
    public bool Menus
    {
        // The backing field is set by --menus and wins over everything else. Without it, a level,
        // view, hero or map to show, or a networked match, makes this false. Options such as
        // --servers or --pack are not considered here, so it stays true with them.
        get => field || (Level ?? Gallery ?? Show ?? Map) == null && !IsNetworked;
        private set;
    }
    public bool Tester { get; private set; }
    /// <summary>
    /// Null if no port was asked for.
    /// </summary>
    public int? Port { get; private set; }
    public string? Level { get; private set; }
    public string Hero { get; private set; } = "pip";
    public string? Show { get; private set; }
    public string? Map { get; private set; }
    public string? Gallery { get; private set; }
    public (int width, int height) Size { get; private set; } = (1280, 720);

    /// <summary>Whether the picture must have <see cref="Size"/>, so that a player's first window can't fill the screen:
    /// the size was asked for, or a script or a finger knows where things are.</summary>
    public bool NeedsItsSize
    {
        // The backing field is set by --size, since the value of Size doesn't tell whether it was
        // asked for or is the default.
        get => field || Input != null || Touch;
        private set;
    }
    public RenderSettings Render { get; private set; } = new();
    /// <summary>
    /// Render is never null, so this is what tells settings from the command line from the
    /// defaults.
    /// </summary>
    public bool HasRender { get; private set; }

    /// <summary>Whether the game is drawn as with a graphics card, though there may be none.</summary>
    public bool GraphicsCard { get; private set; }
    public string? Link { get; private set; }
    /// <summary>
    /// The default is fixed, so runs without --seed share the same seed too.
    /// </summary>
    public uint Seed { get; private set; } = 1;
    /// <summary>
    /// Null means that there is no limit; 0 is a limit like any other.
    /// </summary>
    public double? For { get; private set; }
    /// <summary>
    /// Unlike the other options, --shot adds to what came before; a repeated option otherwise
    /// replaces its earlier value.
    /// </summary>
    public List<Shot> Shots { get; } = [];
    public string? Record { get; private set; }
    public string? Input { get; private set; }
    public bool Live { get; private set; }
    /// <summary>
    /// The folder for the pictures of a journey. The pictures of --shot are kept apart from it,
    /// each with a file name of its own.
    /// </summary>
    public string ShotFolder { get; private set; } = "shots";

    /// <summary>Index of the run in the input file that this process plays; see <see cref="JourneyRuns"/>.</summary>
    public int? InputRun { get; private set; }
    public bool Proofread { get; private set; }
    public bool Touch { get; private set; }
    public bool Hud { get; private set; }
    public bool Headless { get; private set; }
    public bool Verbose { get; private set; }
    public bool Systems { get; private set; }
    public string? Content { get; private set; }
    public bool Servers { get; private set; }
    /// <summary>
    /// The address to listen on, or null if this process is not to be a match server.
    /// </summary>
    public IPEndPoint? MatchServer { get; private set; }
    /// <summary>
    /// Counts the guests that --match-server waits for, from 1 to 12. It has no part in --hosted,
    /// which has its own number.
    /// </summary>
    public int Players { get; private set; } = 1;
    public IPEndPoint? Connect { get; private set; }
    /// <summary>
    /// Counts this client as well, so 1 means a server in this process without other clients. The
    /// default 0 means that none was asked for; it can't be given on the command line.
    /// </summary>
    public int Hosted { get; private set; }
    public LineQuality? Net { get; private set; }

    /// <summary>True if the match runs on a server that the command line names.</summary>
    public bool IsNetworked => Connect != null || Hosted > 0;
    public string? Pack { get; private set; }
    public bool WantsHelp { get; private set; }

    /// <summary>True if nobody watches this run. An exception in its log then shows in the exit code.</summary>
    public bool IsUnattended => Headless || Shots.Count > 0 || Input != null;

    /// <summary>True if the game runs, and not a tool that shows a part of it. Only the game has the player's
    /// settings.</summary>
    public bool IsPlayed => (Gallery ?? Show ?? Map) == null;

    /// <summary>True if a person plays, or a script that acts like one.</summary>
    public bool IsLive => Live || !IsUnattended;

    /// <summary>True if everything that serves the picture runs: in a window, and for a journey through the menus
    /// without one.</summary>
    public bool HasScreen =>
        !Headless || Menus || Hud || Record != null || (Input != null && Level == null && !IsNetworked);

    /// <summary>
    /// The words must not include the name of the program, as the first one is already read as an
    /// option. Each word has to be a known name or the value of the name before it; all else
    /// throws.
    /// </summary>
    public static Options Parse(ReadOnlySpan<string> words)
    {
        var options = new Options();
        for (var i = 0; i < words.Length; i++)
        {
            // Next moves the index past the value that it takes, so a value is not read as a name.
            // For "--level A --seed 3", the loop sees the indices 0 and 2.
            var name = words[i];
            switch (name)
            {
                case "--menus":
                    options.Menus = true;
                    break;
                case "--tester":
                    options.Tester = true;
                    break;
                case "--port":
                    // The type sets the upper bound: 65536 doesn't fit into a ushort, so parsing
                    // fails and the message is thrown.
                    options.Port = ushort.TryParse(Next(words, ref i, "a port"), out var port)
                        ? port
                        : throw new OptionException("--port needs a number up to 65535.");
                    break;
                case "--live":
                    options.Live = true;
                    break;
                case "--hud":
                    options.Hud = true;
                    break;
                case "--proofread":
                    options.Proofread = true;
                    break;
                case "--touch":
                    options.Touch = true;
                    break;
                case "--headless":
                    options.Headless = true;
                    break;
                case "--servers":
                    options.Servers = true;
                    break;
                case "--verbose":
                    options.Verbose = true;
                    break;
                case "--systems":
                    options.Systems = true;
                    break;
                case "--help" or "-h":
                    options.WantsHelp = true;
                    break;
                case "--level":
                    options.Level = Next(words, ref i, "the name of a level");
                    break;
                case "--hero":
                    options.Hero = Next(words, ref i, "the name of a hero");
                    break;
                case "--show":
                    options.Show = Next(words, ref i, "a hero, or a hero and a clip such as pip/Run");
                    break;
                case "--map":
                    options.Map = Next(words, ref i, "the name of a map");
                    break;
                case "--gallery":
                    options.Gallery = Next(words, ref i, "the name of a view, or list");
                    break;
                case "--size":
                    // The size and the flag are set together, so that asking for exactly 1280x720
                    // also counts as a wish for that size.
                    options.Size = SizeOf(Next(words, ref i, "a size such as 1920x1080"));
                    options.NeedsItsSize = true;
                    break;
                case "--render":
                    options.HasRender = true;
                    // The user writes the settings without outer braces, and they are added here:
                    // "samples: 4" is parsed as "{samples: 4}". In the interpolated string, a
                    // doubled brace stands for one brace, and the third opens the expression.
                    options.Render = new AuthoredJson().Parse<RenderSettings>(
                        $"{{{Next(words, ref i, "settings such as samples: 4")}}}",
                        name
                    );
                    break;
                case "--graphics-card":
                    options.GraphicsCard = true;
                    break;
                case "--link":
                    options.Link = Next(words, ref i, "an address");
                    break;
                case "--record":
                    options.Record = Next(words, ref i, "a file such as race.wav");
                    break;
                case "--input":
                    options.Input = Next(words, ref i, "a file");
                    break;
                case "--shots":
                    options.ShotFolder = Next(words, ref i, "a folder");
                    break;
                case "--input-run":
                    // Takes the same check as a number of seconds, so negative and infinite
                    // numbers are refused. The cast drops a fraction, so 2.7 becomes 2.
                    options.InputRun = (int)Seconds(Next(words, ref i, "a number"), name);
                    break;
                case "--content":
                    options.Content = Next(words, ref i, "a folder");
                    break;
                case "--match-server":
                    // The port may be left out, so Next, which insists on a value, can't be used.
                    // In "--match-server --players 4" the word after the name begins with two
                    // dashes; it is left for the next turn, and the default port is taken.
                    var hasPort = i + 1 < words.Length && !words[i + 1].StartsWith("--", StringComparison.Ordinal);
                    var address = hasPort ? words[++i] : $"{MatchProtocol.DefaultPort}";
                    options.MatchServer = AddressOf(
                        address.Contains(':') ? address : $"{IPAddress.Loopback}:{address}",
                        name
                    );
                    break;
                case "--players":
                    options.Players = PlayersOf(Next(words, ref i, "a number of players"), name);
                    break;
                case "--connect":
                    options.Connect = AddressOf(Next(words, ref i, "a server as HOST:PORT"), name);
                    break;
                case "--hosted":
                    options.Hosted = PlayersOf(Next(words, ref i, "a number of players"), name);
                    break;
                case "--net":
                    var line = Next(words, ref i, "good, bad, awful or cut:FROM-TO");
                    // Parse gives null for a line that it can't read, which becomes the error
                    // here.
                    options.Net =
                        LineQuality.Parse(line)
                        ?? throw new OptionException($"--net needs good, bad, awful or cut:FROM-TO, not '{line}'.");
                    break;
                case "--pack":
                    options.Pack = Next(words, ref i, "a file");
                    break;
                case "--for":
                    options.For = Seconds(Next(words, ref i, "a number of seconds"), name);
                    break;
                case "--shot":
                    options.Shots.Add(ShotOf(Next(words, ref i, "a picture as FILE@SECONDS")));
                    break;
                case "--seed":
                    var text = Next(words, ref i, "a whole number");
                    // With NumberStyles.None only digits pass, so "-1", "+1" and "1.5" are
                    // refused, as is a number above 4294967295.
                    options.Seed = uint.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var seed)
                        ? seed
                        : throw new OptionException($"--seed needs a whole number, not '{text}'.");
                    break;
                default:
                    // Also reached by a stray value, such as the second of two words after
                    // --level.
                    throw new OptionException($"'{name}' is not known.{Nearest.Hint(name, Names)} See ./play --help.");
            }
        }
        // These checks wait for the end of the loop, because either option of a pair may come
        // first.
        if (options is { Headless: true, Shots.Count: > 0 })
            throw new OptionException("--shot needs the window; leave out --headless.");
        if (options is { Headless: true, Live: true })
            throw new OptionException("--live needs the window; leave out --headless.");
        // IsNetworked looks at --connect and --hosted, so one of these must be written out even if
        // the level would be played on a server anyway.
        if (options is { Net: not null, IsNetworked: false })
            throw new OptionException("--net needs a server: add --connect or --hosted.");
        return options;
    }

    /// <summary>
    /// Returns the word after the name and leaves the index on it. A word that begins with two
    /// dashes counts as the next option, so "--level --seed 3" complains about --level instead of
    /// taking "--seed" as its name. A single dash is let through, and the caller judges the value.
    /// The index moves only on success, so the error names the option.
    /// </summary>
    static string Next(ReadOnlySpan<string> words, ref int i, string what) =>
        i + 1 < words.Length && !words[i + 1].StartsWith("--", StringComparison.Ordinal)
            ? words[++i]
            : throw new OptionException($"{words[i]} needs {what}.");

    /// <summary>
    /// The invariant culture makes "1.5" mean the same on every machine. Words for infinity and for
    /// no number can be parsed as a double, so they are sorted out afterwards. Zero is allowed.
    /// </summary>
    static double Seconds(string text, string name) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds)
        && double.IsFinite(seconds)
        && seconds >= 0
            ? seconds
            : throw new OptionException($"{name} needs a number of seconds, not '{text}'.");

    /// <summary>
    /// Accepts digits only, and both bounds are included: 1 and 12 pass, while 0, 13 and "+2" are
    /// refused.
    /// </summary>
    static int PlayersOf(string text, string name) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var count) && count is >= 1 and <= 12
            ? count
            : throw new OptionException($"{name} needs a number from 1 to 12, not '{text}'.");

    /// <summary>
    /// The text must split into exactly two parts, so an IPv6 address with its many colons is
    /// refused, and so is a missing host as in ":7979". The host may be a name, which is looked up
    /// here and can take a while. Only IPv4 addresses are asked for, and the first one is used. The
    /// port is checked before the lookup, so a bad port costs no waiting.
    /// </summary>
    static IPEndPoint AddressOf(string text, string name) =>
        text.Split(':') is [{ Length: > 0 } host, var number]
        && ushort.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var port)
        && Dns.GetHostAddresses(host, AddressFamily.InterNetwork) is [var address, ..]
            ? new IPEndPoint(address, port)
            : throw new OptionException($"{name} needs an address such as 127.0.0.1:7979, not '{text}'.");

    /// <summary>
    /// Needs one small "x" between two whole numbers, width first. Both sides must lie from 64 to
    /// 8192 with the bounds included, so "1920X1080" and "32x600" are refused.
    /// </summary>
    static (int, int) SizeOf(string text) =>
        text.Split('x') is [var width, var height]
        && int.TryParse(width, out var x)
        && int.TryParse(height, out var y)
        && x is >= 64 and <= 8192
        && y is >= 64 and <= 8192
            ? (x, y)
            : throw new OptionException($"--size needs WIDTHxHEIGHT, such as 1920x1080, not '{text}'.");

    static Shot ShotOf(string text)
    {
        var at = text.LastIndexOf('@');
        return at > 0
            ? new Shot(text[..at], Seconds(text[(at + 1)..], "--shot"))
            : throw new OptionException($"--shot needs FILE@SECONDS, such as picture.png@2, not '{text}'.");
    }
}
