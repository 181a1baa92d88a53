namespace Engine.Hosting;

public static class Battery
{
    const string Capacity = "/sys/class/power_supply/BAT0/capacity";

    /// <summary>From 0 to 1; -1 where there is none, or the system does not tell.</summary>
    public static float Level
    {
        get
        {
            try
            {
                return File.Exists(Capacity) && int.TryParse(File.ReadAllText(Capacity), out var percent)
                    ? percent / 100f
                    : -1;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                return -1;
            }
        }
    }
}
