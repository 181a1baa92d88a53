namespace Pexa.Meta.Models.Rewards;

public sealed class RewardsIcons(IReadOnlyDictionary<string, string> paths)
{
    /// <summary>Returns the path of the icon for a type of reward; null for items, since each has an image of its
    /// own.</summary>
    public string? GetPath(RewardDataType type) =>
        type == RewardDataType.Customization ? null : GetPath(type.ToString());

    public string? GetPath(string key)
    {
        if (paths.TryGetValue(key, out var path))
            return path;
        Log.Error($"Can't find icon path for {key}, add it to TS config IRewardsIcons");
        return null;
    }
}
