namespace Pexa.Meta.Configs;

/// <summary>Reads the address of another server that a tester has chosen. The file is kept outside of the game's data,
/// so that it survives when that is deleted.</summary>
public static class OverrideBalancerHelper
{
    public static string GetOverridePath() => Path.Combine(DataFolder.Path, "overrideBalancer.txt");

    public static bool TryGetOverrideBalancer(out string balancer)
    {
        balancer = "";
        try
        {
            if (File.Exists(GetOverridePath()))
                balancer = File.ReadAllText(GetOverridePath()).Trim();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error);
        }
        return balancer != "";
    }
}
