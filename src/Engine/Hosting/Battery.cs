namespace Engine.Hosting;

public static class Battery
{
    const string Capacity = "/sys/class/power_supply/BAT0/capacity";

    /// <summary>Charge from 0 to 1; -1 if there is no battery, or the system doesn't tell.</summary>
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
