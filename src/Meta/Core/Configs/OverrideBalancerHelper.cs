namespace Pexa.Meta.Configs;

/// <summary>A tester's choice of another server. It lies beside the game's data, so that no wipe takes it.</summary>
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
