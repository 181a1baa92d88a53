/*
 * Reduces a reward to what a small indicator shows, asking the mediator for the icon.
 */
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>A reward in short: its amount, and the path of its icon.</summary>
public sealed record RewardIndicatorModel(int Amount, string Icon)
{
    public static RewardIndicatorModel? CreateFromRewardData(RewardData? data, IMediator mediator)
    {
        if (data == null)
            return null;

        // A currency reward takes the icon from that currency's settings; other rewards look it up
        // by their type.
        var icon = data.Currency is { } currency
            ? mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(currency.Type))?.Icon
            : mediator.Dispatch(new RewardsQuery.GetRewardsIcons()).GetPath(data.Type);
        return new(data.Amount(), icon ?? "");
    }
}
