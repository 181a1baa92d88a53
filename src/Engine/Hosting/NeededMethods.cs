using System.Runtime;

namespace Engine.Hosting;

/// <summary>Compiles the methods that earlier runs have needed, on another core. Much of a start and of a first match
/// would otherwise be spent on that. The runtime notes the methods itself, but a list holds no more than about 16,000,
/// which the start alone needs. So each part of a run has a list of its own.</summary>
public static class NeededMethods
{
    static readonly HashSet<string> begun = [];
    static bool isOn;

    /// <summary>Keeps the lists in a folder. Without this call, nothing is noted and nothing compiled ahead.</summary>
    public static void KeepIn(string folder)
    {
        ProfileOptimization.SetProfileRoot(folder);
        isOn = true;
    }

    /// <summary>Begins a part of the run. When a part comes again, its methods are compiled already, and a new list would
    /// lack them.</summary>
    public static void Begin(string part)
    {
        if (isOn && begun.Add(part))
            ProfileOptimization.StartProfile($"{part}-methods.bin");
    }
}
