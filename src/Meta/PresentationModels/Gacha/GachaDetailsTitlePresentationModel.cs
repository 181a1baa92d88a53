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

/// <param name="banner">None once the server has taken it away.</param>
public sealed class GachaDetailsTitlePresentationModel(
    int gachaId,
    GachaModel rules,
    GachaBannerVisualSettings look,
    GachaBanner? banner
) : IGachaDetailsTitlePresentationModel
{
    public ILabelModel? TitleLabel { get; } = look.TitleLabel.ToLabel();
    public ITimerLabelModel? TimerLabel { get; } = GachaTimerHelper.TimerLabel(banner);
    public ILabelModel? RollLimitLabel { get; } =
        rules.TotalRollsCount != 0 && banner is { RollCount: var made }
            ? LabelModel.Alias(
                "gacha_roll_limit",
                FixedStringExtensions.CreateProgress(made, rules.TotalRollsCount).ToString()
            )
            : null;
    public int GachaId => gachaId;
}

public static class GachaTimerHelper
{
    public const string TimerAlias = "gacha_banner_timer";

    /// <summary>None for a banner without an end.</summary>
    public static ITimerLabelModel? TimerLabel(GachaBanner? banner) =>
        banner?.ExpireTime.Value is > 0 and var end
            ? new TimerLabelModel(DateTime.UnixEpoch.AddMilliseconds(end), TimerAlias)
            : null;
}

static class GachaLabels
{
    /// <summary>What the rules leave out is not shown.</summary>
    public static ILabelModel? ToLabel(this LabelJsModel? label) =>
        label == null ? null : new LabelModel(label, isAlias: true);
}
