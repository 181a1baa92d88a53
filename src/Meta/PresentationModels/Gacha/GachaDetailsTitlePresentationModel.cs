/*
 * Prepares the title area of a banner: its name, countdown and roll limit. The labels are computed
 * once, in the constructor, so an instance is a snapshot, and GachaModuleModel creates a new one
 * whenever the banner's state changes. The static helpers turn expiry times and script labels into
 * label models.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Gacha;
using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

public interface IGachaDetailsTitlePresentationModel
{
    ILabelModel? TitleLabel { get; }
    ITimerLabelModel? TimerLabel { get; }
    ILabelModel? RollLimitLabel { get; }
    int GachaId { get; }
}

/// <param name="banner">Null once the server has removed the banner.</param>
public sealed class GachaDetailsTitlePresentationModel(
    int gachaId,
    GachaModel rules,
    GachaBannerVisualSettings visual,
    GachaBanner? banner
) : IGachaDetailsTitlePresentationModel
{
    public ILabelModel? TitleLabel { get; } = visual.TitleLabel.ToLabel();
    public ITimerLabelModel? TimerLabel { get; } = GachaTimerHelper.TimerLabel(banner);
    /// <summary>
    /// A total of 0 means that no limit is shown. The pattern also fails on a null banner, so a
    /// removed banner has no limit label either. With 3 rolls made out of 10, the progress is built
    /// from 3 and 10.
    /// </summary>
    public ILabelModel? RollLimitLabel { get; } =
        rules.TotalRollsCount != 0 && banner is { RollCount: var made }
            ? LabelModel.Alias(
                "gacha_roll_limit",
                FixedStringExtensions.CreateProgress(made, rules.TotalRollsCount).ToString()
            )
            : null;
    public int GachaId => gachaId;
}

/// <summary>
/// Expiry times are milliseconds since the Unix epoch, so 86,400,000 is the start of 2 January 1970
/// in UTC.
/// </summary>
public static class GachaTimerHelper
{
    public const string TimerAlias = "gacha_banner_timer";

    /// <summary>Returns null for a banner that never ends.</summary>
    public static ITimerLabelModel? TimerLabel(GachaBanner? banner) =>
        banner?.ExpireTime.Value is > 0 and var end
            ? new TimerLabelModel(DateTime.UnixEpoch.AddMilliseconds(end), TimerAlias)
            : null;
}

static class GachaLabels
{
    /// <summary>Converts a label from the rule scripts. A label that they leave out isn't shown.</summary>
    public static ILabelModel? ToLabel(this LabelJsModel? label) =>
        label == null ? null : new LabelModel(label, isAlias: true);
}
