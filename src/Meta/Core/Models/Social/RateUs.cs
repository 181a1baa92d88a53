/*
 * Holds the settings for a popup that asks for a rating, and selects between its two variants.
 */
namespace Pexa.Meta.Models.RateUs;

public enum RateUsPopupShowCondition
{
    NoCondition,
    OnWin,
    OnLastRound,
}

public enum RateUsPopupType
{
    WithTeaser,
    WithoutTeaser,
}

public sealed record RateUsPopupSettings(int GamesBeforeFirstShow, bool ShowRateUs, RateUsPopupShowCondition Condition);

public sealed record RateUsTypeModel(RateUsPopupType RateUsPopup)
{
    /// <summary>
    /// Runs just the function that fits the variant and returns its result: WithTeaser calls
    /// whenRewardNeeded, WithoutTeaser calls whenRegular. A value outside the enum throws.
    /// </summary>
    public T Match<T>(Func<T> whenRewardNeeded, Func<T> whenRegular) =>
        RateUsPopup switch
        {
            RateUsPopupType.WithTeaser => whenRewardNeeded(),
            RateUsPopupType.WithoutTeaser => whenRegular(),
            _ => throw new ArgumentOutOfRangeException(nameof(RateUsPopup), RateUsPopup, null),
        };
}
