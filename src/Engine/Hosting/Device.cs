using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>Facts about the graphics card and its driver. They are empty without a window.</summary>
public readonly record struct GraphicsFacts(string Name, string Version, int MemoryMB, int ShaderLevel);

/// <summary>Facts about the machine, for reports. The owner of the window sets those about graphics, screen and
/// gamepad.</summary>
public static class Device
{
    static readonly Lazy<string> model = new(() =>
        FirstLine("/sys/class/dmi/id/product_name") ?? RuntimeInformation.OSArchitecture.ToString()
    );
    static readonly Lazy<string> processor = new(() =>
        Processor("model name") ?? RuntimeInformation.ProcessArchitecture.ToString()
    );
    static readonly Lazy<int> speed = new(() => double.TryParse(Processor("cpu MHz"), out var mhz) ? (int)mhz : 0);

    public static string Name => Environment.MachineName;
    public static string Model => model.Value;
    public static string System => RuntimeInformation.OSDescription;
    public static string ProcessorType => processor.Value;
    public static int ProcessorCount => Environment.ProcessorCount;
    public static int ProcessorMHz => speed.Value;
    public static int MemoryMB => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public static string Architecture => RuntimeInformation.ProcessArchitecture.ToString().ToLowerInvariant();
    public static OSPlatform Platform =>
        OperatingSystem.IsWindows() ? OSPlatform.Windows
        : OperatingSystem.IsMacOS() ? OSPlatform.OSX
        : OSPlatform.Linux;
    public static bool IsMobile => OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();

    /// <summary>The language and region that the player chose in the system, such as "pt-BR". The program's own culture
    /// is always the invariant one.</summary>
    public static string Locale =>
        OperatingSystem.IsWindows() ? WindowsLocale() : LocaleOf(Environment.GetEnvironmentVariable);

    /// <summary>The language alone, such as "pt".</summary>
    public static string Language => Locale.Split('-')[0];

    public static GraphicsFacts Graphics { get; set; } = new("", "", 0, 0);

    /// <summary>Size of the screen in pixels.</summary>
    public static (int Width, int Height) Screen { get; set; }
    public static bool HasGamepad { get; set; }

    /// <summary>Reads the locale from the variables of a Unix session. It is English if they don't say
    /// anything.</summary>
    public static string LocaleOf(Func<string, string?> setting) =>
        new[] { "LC_ALL", "LC_MESSAGES", "LANG" }
            .Select(setting)
            .FirstOrDefault(value => !string.IsNullOrEmpty(value))
            ?.Split('.', '@')[0]
            is { Length: > 1 } name
                and not "POSIX"
            ? name.Replace('_', '-')
            : "en-US";

    static unsafe string WindowsLocale()
    {
        const int longest = 85;
        var name = stackalloc char[longest];
        return GetUserDefaultLocaleName(name, longest) > 0 ? new string(name) : "en-US";

        [DllImport("kernel32.dll")]
        static extern int GetUserDefaultLocaleName(char* name, int length);
    }

    static string? Processor(string fact) =>
        File.Exists("/proc/cpuinfo")
            ? File.ReadLines("/proc/cpuinfo")
                .FirstOrDefault(line => line.StartsWith(fact, StringComparison.Ordinal))
                ?.Split(':', 2)[1]
                .Trim()
            : null;

    static string? FirstLine(string path)
    {
        try
        {
            return File.Exists(path) && File.ReadLines(path).FirstOrDefault() is { Length: > 0 } line
                ? line.Trim()
                : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
