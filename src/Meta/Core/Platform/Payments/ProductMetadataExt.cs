using System.Globalization;
using System.Text.RegularExpressions;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

public static partial class ProductMetadataExt
{
    public static ProductMetadata GetMetadata(this StoreProduct product) =>
        new(product.PriceText, product.Title ?? product.Id, "", product.Currency, product.Price);

    /// <summary>Some stores give the price only as a text. Zero when that holds no number.</summary>
    public static decimal GetLocalizedPrice(this ProductMetadata p)
    {
        if (p.localizedPrice != 0)
            return p.localizedPrice;
        var number = FirstToLastDigit().Match(p.localizedPriceString).Value;
        return decimal.TryParse(number, CultureInfo.CurrentCulture, out var price) ? price : 0;
    }

    [GeneratedRegex(@"\d(.*\d)?")]
    private static partial Regex FirstToLastDigit();
}
