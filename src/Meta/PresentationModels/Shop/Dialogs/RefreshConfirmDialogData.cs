/*
 * Holds the price button and the two texts of a paid refresh, which are built once from aliases
 * when the dialog is created.
 */
using System.Globalization;

namespace Pexa.Meta.PresentationModels;

/// <summary>Asks the player whether to pay for new offers or quests.</summary>
public sealed class RefreshConfirmDialogData(ButtonWithPriceModel button, long amount, string header)
    : DialogData(backgroundClose: true)
{
    public const string HeaderAlias = "shop_refresh_header";
    public const string DescriptionAlias = "shop_refresh_description";

    public override DialogType DialogType => DialogType.RefreshShopConfirm;
    public ButtonWithPriceModel ButtonWithPriceModel { get; set; } = button;
    /// <summary>
    /// The header parameter is not the whole heading; it is the argument of HeaderAlias.
    /// </summary>
    public LabelModel Header { get; set; } = LabelModel.Alias(HeaderAlias, header);
    public LabelModel Description { get; set; } =
        LabelModel.Alias(DescriptionAlias, amount.ToString(CultureInfo.InvariantCulture));
}
